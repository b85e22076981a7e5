import { deepFreeze } from '../plain-data.ts'
import type { BackgroundPreset } from '../records/index.ts'

type DeckRow = [
  id: string,
  name: string,
  motif: string,
  motifAlign: BackgroundPreset['motifAlign'],
  texture: BackgroundPreset['texture'],
  baseBottomHex: string,
  midToneHex: string,
  accentMotifHex: string,
  rimGlowHex: string,
  suggestedPrimaryHex: string,
  suggestedHighlightHex: string,
]

function decks(genre: string, rows: DeckRow[]): BackgroundPreset[] {
  return rows.map(([id, name, motif, motifAlign, texture, base, mid, accent, rim, primary, highlight]) => ({
    id,
    // "bg_07_police_siren_sash" is "#07".
    code: `#${id.split('_')[1]}`,
    name,
    genre,
    baseBottomHex: base,
    midToneHex: mid,
    accentMotifHex: accent,
    rimGlowHex: rim,
    suggestedPrimaryHex: primary,
    suggestedHighlightHex: highlight,
    motif,
    motifAlign,
    texture,
  }))
}

/**
 * The ready-made backdrops in the order of their grid; the first is the default. The colours run from the
 * darkest, at the bottom edge, over the body and the motif to the glow, then the two offered to the brand kit.
 */
// biome-ignore format: one backdrop a line, so that colours can be compared down the columns
export const BACKGROUND_PRESETS: readonly BackgroundPreset[] = deepFreeze([
  ...decks('breaking', [
    ['bg_01_breaking_crimson_globe', 'Thời Sự Đỏ Đô Địa Cầu', 'globe_hud', 'left', 'scanlines', '#180306', '#6E0812', '#F43F5E', '#DC2626', '#700000', '#FACC15'],
    ['bg_02_hanoi_ruby_radar', 'Hà Nội News Sóng Radar', 'radar_rings', 'right', 'dots', '#1C050B', '#881337', '#FDA4AF', '#E11D48', '#881337', '#FDE047'],
    ['bg_03_live_studio_navy_red', 'Trường Quay Thời Sự 19H', 'skyline_grid', 'center', 'grid', '#070E20', '#1E293B', '#EF4444', '#B91C1C', '#1E293B', '#FBBF24'],
    ['bg_04_world_wire_garnet', 'Tin Quốc Tế Bản Đồ Đỏ', 'world_map_dots', 'center', 'dots', '#200607', '#7F1D1D', '#FCA5A5', '#EF4444', '#7F1D1D', '#FFE135'],
    ['bg_05_flash_alert_ember', 'Cảnh Báo Nóng Hổ Phách', 'diagonal_hazard', 'dual', 'diagonal', '#180B04', '#7C2D12', '#FB923C', '#EA580C', '#9A3412', '#FEF08A'],
  ]),
  ...decks('legal_crime', [
    ['bg_06_justice_navy_scales', 'Pháp Đình Cán Cân Xanh', 'scales_shield', 'center', 'grid', '#050B18', '#0F254A', '#60A5FA', '#2563EB', '#0F254A', '#FACC15'],
    ['bg_07_police_siren_sash', 'Cảnh Sát 113 Đỏ Xanh', 'diagonal_hazard', 'dual', 'diagonal', '#070A1A', '#17287F', '#F87171', '#2563EB', '#17287F', '#FACC15'],
    ['bg_08_cyber_crime_slate', 'Hồ Sơ An Ninh Mạng', 'radar_rings', 'left', 'scanlines', '#071115', '#123240', '#22D3EE', '#0891B2', '#123240', '#FACC15'],
    ['bg_09_investigative_charcoal', 'Điều Tra Độc Quyền Than', 'minimal_studio', 'right', 'scanlines', '#09090B', '#27272A', '#DC2626', '#B91C1C', '#27272A', '#FBBF24'],
    ['bg_10_court_bronze_edict', 'Bản Án Đồng Đen Nghiêm', 'scales_shield', 'right', 'clean', '#140F09', '#3D2E17', '#D6B170', '#B45309', '#3D2E17', '#FDE68A'],
  ]),
  ...decks('finance_biz', [
    ['bg_11_wallstreet_bull_emerald', 'Chứng Khoán Xanh Tăng', 'candlestick_chart', 'right', 'grid', '#03120D', '#064E3B', '#34D399', '#10B981', '#064E3B', '#FDE047'],
    ['bg_12_gold_bullion_obsidian', 'Giá Vàng SJC Đen Ánh Kim', 'candlestick_chart', 'center', 'dots', '#0E0D0D', '#1F1D1B', '#FBBF24', '#D97706', '#78350F', '#FACC15'],
    ['bg_13_macro_banking_blue', 'Ngân Hàng & Tỷ Giá Vĩ Mô', 'world_map_dots', 'center', 'grid', '#090F16', '#1F3A5F', '#93C5FD', '#3B82F6', '#1F3A5F', '#FACC15'],
    ['bg_14_real_estate_skyline', 'Bất Động Sản Đô Thị Đêm', 'skyline_grid', 'center', 'scanlines', '#0C0A14', '#2A2350', '#FDBA74', '#4F46E5', '#2A2350', '#FACC15'],
    ['bg_15_crypto_bear_crimson', 'Biến Động Coin & Thị Trường', 'candlestick_chart', 'left', 'dots', '#190609', '#6B1020', '#FB7185', '#DC2626', '#6B1020', '#FDE047'],
  ]),
  ...decks('tech_ai', [
    ['bg_16_nvidia_chip_emerald', 'Bán Dẫn & GPU Xanh Lục', 'circuit_hex', 'left', 'grid', '#04120B', '#14532D', '#4ADE80', '#22C55E', '#14532D', '#FEF08A'],
    ['bg_17_ai_neural_cobalt', 'Trí Tuệ Nhân Tạo Cobalt', 'circuit_hex', 'center', 'dots', '#050A1B', '#102A83', '#93C5FD', '#3B82F6', '#102A83', '#FACC15'],
    ['bg_18_quantum_silicon_slate', 'Trung Tâm Dữ Liệu Lượng Tử', 'radar_rings', 'center', 'grid', '#0B0E13', '#273449', '#B6C2D2', '#64748B', '#273449', '#FACC15'],
    ['bg_19_space_rocket_indigo', 'Vũ Trụ & Hàng Không Vũ Trụ', 'globe_hud', 'right', 'dots', '#0A0A18', '#2B2774', '#A5B4FC', '#4F46E5', '#2B2774', '#FACC15'],
    ['bg_20_ev_mobility_titanium', 'Xe Điện & Năng Lượng Xanh', 'circuit_hex', 'right', 'scanlines', '#0E1011', '#3A4248', '#86EFAC', '#22C55E', '#3A4248', '#FACC15'],
  ]),
  ...decks('sports', [
    ['bg_21_stadium_pitch_emerald', 'Sân Cỏ Ngoại Hạng Đêm', 'stadium_rays', 'center', 'diagonal', '#041207', '#14532D', '#86EFAC', '#22C55E', '#14532D', '#FDE047'],
    ['bg_22_champions_midnight_blue', 'Cúp Châu Âu Đèn Pha Xanh', 'stadium_rays', 'dual', 'dots', '#060918', '#101C5C', '#93C5FD', '#2563EB', '#101C5C', '#FACC15'],
    ['bg_23_red_victory_ultras', 'Chiến Thắng Rực Lửa Đỏ', 'stadium_rays', 'left', 'diagonal', '#1B0507', '#7F0A18', '#FCA5A5', '#E53935', '#7F0A18', '#FDE047'],
    ['bg_24_esports_arena_amber', 'Đấu Trường eSports Carbon', 'diagonal_hazard', 'center', 'grid', '#110E0B', '#2A2118', '#FBBF24', '#F59E0B', '#78350F', '#FEF08A'],
    ['bg_25_motorsport_asphalt', 'Đường Đua F1 Asphalt', 'diagonal_hazard', 'dual', 'diagonal', '#0E0F10', '#34363B', '#F87171', '#DC2626', '#34363B', '#FACC15'],
  ]),
  ...decks('showbiz_drama', [
    ['bg_26_deeplove_velvet_ruby', 'Showbiz Nhung Đỏ Ánh Sao', 'spotlight_bokeh', 'center', 'clean', '#1A030B', '#831843', '#F9A8D4', '#EC4899', '#831843', '#FDE047'],
    ['bg_27_redcarpet_oscar_gold', 'Thảm Đỏ Điện Ảnh Ánh Vàng', 'spotlight_bokeh', 'dual', 'dots', '#1B0506', '#7B0F14', '#FCD34D', '#D97706', '#7B0F14', '#FDE047'],
    ['bg_28_concert_stage_magenta', 'Sân Khấu Âm Nhạc Sôi Động', 'stadium_rays', 'center', 'clean', '#180719', '#701A75', '#E879F9', '#C026D3', '#701A75', '#FDE047'],
    ['bg_29_gossip_plum_noir', 'Hậu Trường Drama Tím Mận', 'spotlight_bokeh', 'right', 'scanlines', '#130815', '#3A1440', '#C084FC', '#9333EA', '#3A1440', '#FDE047'],
    ['bg_30_cinema_champagne_dark', 'Tạp Chí Ngôi Sao Đen Vàng', 'minimal_studio', 'center', 'dots', '#0F0E0C', '#231F1A', '#E7C98B', '#B08D3F', '#713F12', '#FDE68A'],
  ]),
  ...decks('life_social', [
    ['bg_31_storm_cyclone_slate', 'Dự Báo Bão Xoáy Radar', 'vortex_weather', 'center', 'dots', '#060E17', '#16354D', '#38BDF8', '#0284C7', '#16354D', '#FACC15'],
    ['bg_32_traffic_pulse_amber', 'Giao Thông Đô Thị Vàng Cam', 'skyline_grid', 'left', 'diagonal', '#191204', '#614008', '#FCD34D', '#F59E0B', '#614008', '#FEF08A'],
    ['bg_33_medical_health_teal', 'Y Tế Sức Khỏe Xanh Ngọc', 'radar_rings', 'center', 'grid', '#051816', '#0B4F4A', '#5EEAD4', '#14B8A6', '#0B4F4A', '#FEF08A'],
    ['bg_34_agriculture_forest', 'Môi Trường & Nông Nghiệp', 'minimal_studio', 'left', 'clean', '#09150A', '#1B4A1F', '#86EFAC', '#16A34A', '#1B4A1F', '#FEF08A'],
    ['bg_35_education_campus_royal', 'Giáo Dục & Xã Hội Xanh Dương', 'world_map_dots', 'right', 'dots', '#070B1A', '#183080', '#93C5FD', '#2563EB', '#183080', '#FACC15'],
  ]),
  ...decks('editorial_press', [
    ['bg_36_dantri_emerald_globe', 'Tòa Soạn Xanh Lục Sạch', 'globe_hud', 'left', 'clean', '#041912', '#075A3E', '#6EE7B7', '#10B981', '#075A3E', '#FEF08A'],
    ['bg_37_tuoitre_ocean_cobalt', 'Báo Điện Tử Xanh Biển Chuẩn', 'globe_hud', 'right', 'scanlines', '#05121B', '#0A4B7C', '#7DD3FC', '#0284C7', '#0A4B7C', '#FACC15'],
    ['bg_38_documentary_espresso', 'Phóng Sự Ký Sự Nâu Trầm', 'minimal_studio', 'center', 'clean', '#140D09', '#3E2618', '#D6A77A', '#92602F', '#3E2618', '#FDE68A'],
    ['bg_39_broadsheet_graphite', 'Báo Giấy Hồ Sơ Xám Đậm', 'skyline_grid', 'right', 'grid', '#0E0F10', '#36393F', '#B8C0CC', '#6B7280', '#36393F', '#FACC15'],
    ['bg_40_diplomatic_bordeaux', 'Chính Luận Rượu Vang Đậm', 'world_map_dots', 'left', 'clean', '#17070C', '#561226', '#FDA4AF', '#BE123C', '#561226', '#FDE047'],
  ]),
  ...decks('viral_modern', [
    ['bg_41_matte_obsidian_minimal', 'Đen Lì Tối Giản (Ultra Clean)', 'minimal_studio', 'center', 'clean', '#0D0D0E', '#1E1E21', '#A1A1AA', '#71717A', '#27272A', '#FACC15'],
    ['bg_42_tiktok_midnight_ruby', 'TikTok Shorts Đỏ Đêm Lì', 'spotlight_bokeh', 'left', 'dots', '#18060C', '#5A0E26', '#FB7185', '#E11D48', '#5A0E26', '#FDE047'],
    ['bg_43_podcast_warm_slate', 'Podcast Bình Luận Đen Ấm', 'radar_rings', 'right', 'clean', '#100E0D', '#332B27', '#FDBA74', '#C2703A', '#7C2D12', '#FACC15'],
    ['bg_44_viral_cobalt_fade', 'Clip Viral Xanh Than Sạch', 'minimal_studio', 'center', 'scanlines', '#070D16', '#152A52', '#93C5FD', '#2563EB', '#152A52', '#FACC15'],
    ['bg_45_storytelling_forest', 'Kể Chuyện Đêm Rừng Thẳm', 'spotlight_bokeh', 'center', 'clean', '#081410', '#12372A', '#86EFAC', '#16A34A', '#12372A', '#FEF08A'],
  ]),
  ...decks('sales_review', [
    ['bg_46_sandeal_ocean_map', 'Săn Deal Xanh Biển Bản Đồ', 'world_map_dots', 'center', 'dots', '#050F1C', '#0B4690', '#7DD3FC', '#0284C7', '#0B4690', '#FACC15'],
    ['bg_47_shin_coffee_gold', 'Review Nâu Vàng Sang Trọng', 'minimal_studio', 'center', 'diagonal', '#160F07', '#4A2F12', '#FCD34D', '#B7791F', '#4A2F12', '#FEF08A'],
    ['bg_48_flashsale_scarlet_gold', 'Flash Sale Đỏ Cam Bùng Nổ', 'diagonal_hazard', 'dual', 'diagonal', '#1C0805', '#8A1C0A', '#FDBA74', '#F97316', '#8A1C0A', '#FFE135'],
    ['bg_49_beauty_rose_velvet', 'Mỹ Phẩm Thời Trang Hồng Nhung', 'spotlight_bokeh', 'left', 'clean', '#1A0710', '#7D1846', '#F9A8D4', '#DB2777', '#7D1846', '#FDE047'],
    ['bg_50_techgear_carbon_cyan', 'Unbox Đồ Công Nghệ Titan', 'circuit_hex', 'right', 'grid', '#0C0F11', '#26323A', '#22D3EE', '#0891B2', '#26323A', '#FACC15'],
  ]),
  ...decks('breaking', [
    ['bg_51_breaking_crimson_soundwave', 'Sóng Âm Khẩn Cấp Đỏ Đô', 'soundwave_eq', 'center', 'grid', '#160408', '#680B1C', '#FF4D6D', '#DC2626', '#7F1D1D', '#FACC15'],
    ['bg_52_breaking_midnight_crosshair', 'Tâm Điểm Nóng 24H', 'crosshair_hud', 'right', 'grid', '#090910', '#251029', '#F43F5E', '#BE123C', '#881337', '#FDE047'],
    ['bg_53_breaking_amber_speedline', 'Tin Nóng Tốc Độ Hổ Phách', 'chevron_speed', 'left', 'grid', '#140804', '#5A1B0A', '#FB923C', '#EA580C', '#7C2D12', '#FEF08A'],
    ['bg_54_breaking_navy_ecg_live', 'Nhịp Đập Thời Sự Live', 'ecg_pulse', 'center', 'grid', '#050C1C', '#11294E', '#60A5FA', '#EF4444', '#1E3A8A', '#FACC15'],
    ['bg_55_breaking_slate_film_archive', 'Cuộn Phim Hồ Sơ Nóng', 'film_strip', 'right', 'grid', '#0B0B10', '#331217', '#F87171', '#991B1B', '#450A0A', '#FDE047'],
  ]),
  ...decks('legal_crime', [
    ['bg_56_legal_crosshair_evidence', 'Tiêu Điểm Hiện Trường', 'crosshair_hud', 'right', 'grid', '#0C0817', '#2E1A5E', '#A78BFA', '#7C3AED', '#3F1D85', '#FDE047'],
    ['bg_57_legal_siren_soundwave', 'Băng Ghi Âm Vụ Án', 'soundwave_eq', 'center', 'grid', '#16070B', '#4A1020', '#FB7185', '#E11D48', '#881337', '#FDE047'],
    ['bg_58_legal_forensic_ecg', 'Dấu Vết Pháp Y Xanh Lục', 'ecg_pulse', 'left', 'grid', '#061611', '#0B3B2E', '#34D399', '#10B981', '#065F46', '#A7F3D0'],
    ['bg_59_legal_cctv_filmstrip', 'Trích Xuất Camera An Ninh', 'film_strip', 'center', 'grid', '#0E120A', '#26361A', '#A3E635', '#7CB518', '#365314', '#FEF08A'],
    ['bg_60_legal_tactical_hazard', 'Vành Đai Cảnh Báo Tối Mật', 'diagonal_hazard', 'right', 'grid', '#1A0C05', '#6A2A08', '#FB923C', '#EA580C', '#7C2D12', '#FEF08A'],
  ]),
  ...decks('finance_biz', [
    ['bg_61_finance_emerald_ecg', 'Nhịp Tăng Trưởng VN-Index', 'ecg_pulse', 'center', 'grid', '#0A1608', '#1F5218', '#A3E635', '#7CB518', '#166534', '#FEF08A'],
    ['bg_62_finance_gold_starburst', 'Đỉnh Cao Vàng Ròng 24K', 'starburst_award', 'right', 'grid', '#110B03', '#3B2809', '#FBBF24', '#D97706', '#451A03', '#FEF08A'],
    ['bg_63_finance_cobalt_chevron', 'Dòng Tiền Bứt Phá', 'chevron_speed', 'left', 'grid', '#050B1C', '#0A2F8F', '#93C5FD', '#2563EB', '#1E3A8A', '#FACC15'],
    ['bg_64_finance_macro_crosshair', 'Định Vị Thị Trường Toàn Cầu', 'crosshair_hud', 'right', 'grid', '#061417', '#0E4450', '#22D3EE', '#0891B2', '#155E75', '#FACC15'],
    ['bg_65_finance_podcast_soundwave', 'Bản Tin Tài Chính Audio', 'soundwave_eq', 'center', 'grid', '#100817', '#3B1A5A', '#C084FC', '#9333EA', '#581C87', '#FDE047'],
  ]),
  ...decks('tech_ai', [
    ['bg_66_tech_cyber_crosshair', 'AI Target Vision Neon', 'crosshair_hud', 'center', 'grid', '#041318', '#06384A', '#22D3EE', '#0891B2', '#164E63', '#A5F3FC'],
    ['bg_67_tech_neural_soundwave', 'Tần Số Neural Voice', 'soundwave_eq', 'center', 'grid', '#100718', '#3D1466', '#E879F9', '#C026D3', '#581C87', '#67E8F9'],
    ['bg_68_tech_quantum_ecg', 'Xung Nhịp Siêu Máy Tính', 'ecg_pulse', 'left', 'grid', '#051715', '#0B4A42', '#5EEAD4', '#14B8A6', '#115E59', '#FEF08A'],
    ['bg_69_tech_hyper_chevron', 'Tốc Độ 5G Siêu Dẫn', 'chevron_speed', 'right', 'grid', '#050B16', '#0A1B3D', '#38BDF8', '#0284C7', '#0C4A6E', '#38BDF8'],
    ['bg_70_tech_cinema_filmstrip', 'Phòng Lab Render Phim Số', 'film_strip', 'left', 'grid', '#180F05', '#4A2C0A', '#FBBF24', '#D97706', '#78350F', '#FEF08A'],
  ]),
  ...decks('sports', [
    ['bg_71_sports_turbo_chevron', 'Đường Đua F1 Bứt Tốc', 'chevron_speed', 'left', 'grid', '#1B0E05', '#74350A', '#FB923C', '#EA580C', '#7C2D12', '#FEF08A'],
    ['bg_72_sports_champion_starburst', 'Hào Quang Cúp Vô Địch', 'starburst_award', 'center', 'grid', '#181204', '#4D3705', '#FACC15', '#CA8A04', '#713F12', '#FEF08A'],
    ['bg_73_sports_var_crosshair', 'Soi Kèo VAR Chính Xác', 'crosshair_hud', 'right', 'grid', '#051418', '#0C4658', '#67E8F9', '#0891B2', '#155E75', '#FACC15'],
    ['bg_74_sports_roar_soundwave', 'Sóng Âm Khán Đài Bùng Nổ', 'soundwave_eq', 'center', 'grid', '#100818', '#451A6B', '#C084FC', '#9333EA', '#581C87', '#FDE047'],
    ['bg_75_sports_cardio_ecg', 'Nhịp Tim Phút Bù Giờ', 'ecg_pulse', 'left', 'grid', '#1A060F', '#6B0F3A', '#F472B6', '#DB2777', '#831843', '#FDE047'],
  ]),
  ...decks('showbiz_drama', [
    ['bg_76_showbiz_cinema_filmstrip', 'Hậu Trường Điện Ảnh Đỏ Vàng', 'film_strip', 'center', 'grid', '#190A04', '#5C1F08', '#FBBF24', '#EA580C', '#7C2D12', '#FDE047'],
    ['bg_77_showbiz_paparazzi_crosshair', 'Ống Kính Paparazzi Thảm Đỏ', 'crosshair_hud', 'right', 'grid', '#140809', '#3A1518', '#FDA4AF', '#E11D48', '#7F1D1D', '#FDE047'],
    ['bg_78_showbiz_gala_starburst', 'Đêm Trao Giải Ngôi Sao', 'starburst_award', 'center', 'grid', '#070B16', '#14224F', '#FDE68A', '#CA8A04', '#1E3A8A', '#FDE047'],
    ['bg_79_showbiz_voice_soundwave', 'Sóng Âm Scandal Ghi Âm', 'soundwave_eq', 'left', 'grid', '#061517', '#0D4146', '#5EEAD4', '#14B8A6', '#115E59', '#FEF08A'],
    ['bg_80_showbiz_drama_ecg', 'Drama Cao Trào Tim Đập', 'ecg_pulse', 'right', 'grid', '#0D0918', '#35206E', '#F472B6', '#DB2777', '#451A8A', '#FDE047'],
  ]),
  ...decks('life_social', [
    ['bg_81_life_medical_ecg', 'Cảnh Báo Sức Khỏe Cộng Đồng', 'ecg_pulse', 'center', 'grid', '#19060A', '#6A1224', '#FB7185', '#E11D48', '#881337', '#FDE047'],
    ['bg_82_life_storm_crosshair', 'Tâm Bão Vệ Tinh Trực Tiếp', 'crosshair_hud', 'right', 'grid', '#0B0C14', '#2A2F55', '#A5B4FC', '#4F46E5', '#2F2C7A', '#FDE047'],
    ['bg_83_life_emergency_chevron', 'Luồng Di Tản Khẩn Cấp', 'chevron_speed', 'left', 'grid', '#1B0A05', '#74250B', '#FB923C', '#EA580C', '#9A3412', '#FDE047'],
    ['bg_84_life_docu_filmstrip', 'Phóng Sự Đời Sống Nhân Văn', 'film_strip', 'right', 'grid', '#120E0D', '#40322B', '#E7B98F', '#B97A1A', '#5B3A21', '#FEF08A'],
    ['bg_85_life_radio_soundwave', 'Phát Thanh Cảnh Báo Thiên Tai', 'soundwave_eq', 'center', 'grid', '#120817', '#4A1D63', '#D08BFA', '#9333EA', '#581C87', '#FDE047'],
  ]),
  ...decks('editorial_press', [
    ['bg_86_press_archive_filmstrip', 'Kho Lưu Trữ Tư Liệu Cổ', 'film_strip', 'center', 'grid', '#161207', '#4A3A12', '#E3C878', '#A8842A', '#5F4B16', '#FEF08A'],
    ['bg_87_press_podcast_soundwave', 'Tọa Đàm Báo Chí Chuyên Sâu', 'soundwave_eq', 'left', 'grid', '#0B0A17', '#2C2668', '#A5B4FC', '#4F46E5', '#2F2A7D', '#FDE047'],
    ['bg_88_press_factcheck_crosshair', 'Kiểm Chứng Dữ Liệu Fact-Check', 'crosshair_hud', 'right', 'grid', '#061618', '#0D4A52', '#5EEAD4', '#0891B2', '#155E75', '#FEF08A'],
    ['bg_89_press_timeline_chevron', 'Dòng Thời Gian Lịch Sử', 'chevron_speed', 'left', 'grid', '#1A0C05', '#6B2D0E', '#FDBA74', '#C2410C', '#7C2D12', '#FEF08A'],
    ['bg_90_press_pulitzer_starburst', 'Ấn Phẩm Đặc Biệt Cuối Tuần', 'starburst_award', 'center', 'grid', '#120816', '#42184F', '#F0C75E', '#A21CAF', '#701A75', '#FDE047'],
  ]),
  ...decks('viral_modern', [
    ['bg_91_viral_tiktok_soundwave', 'Remix Nhạc Trend Neon', 'soundwave_eq', 'center', 'grid', '#0C0617', '#25104F', '#22D3EE', '#DB2777', '#581C87', '#FDE047'],
    ['bg_92_viral_reel_filmstrip', 'Khung Hình Reels Hoài Cổ', 'film_strip', 'right', 'grid', '#180E07', '#5B3212', '#FCD34D', '#D97706', '#78350F', '#FEF08A'],
    ['bg_93_viral_rush_chevron', 'Mũi Tên Xu Hướng Bùng Nổ', 'chevron_speed', 'left', 'grid', '#1B0805', '#7A1D0C', '#FB923C', '#EA580C', '#9A3412', '#FDE047'],
    ['bg_94_viral_pov_crosshair', 'Góc Nhìn POV Tập Trung', 'crosshair_hud', 'center', 'grid', '#051518', '#0A4450', '#22D3EE', '#0891B2', '#155E75', '#67E8F9'],
    ['bg_95_viral_hype_starburst', 'Hype Bật Tung Tương Tác', 'starburst_award', 'right', 'grid', '#190716', '#6D1560', '#F472B6', '#C026D3', '#86198F', '#FDE047'],
  ]),
  ...decks('sales_review', [
    ['bg_96_sales_flash_starburst', 'Deal Sốc Chớp Nhoáng Vàng Đỏ', 'starburst_award', 'center', 'grid', '#1A1305', '#6E4A04', '#FDE047', '#DC2626', '#854D0E', '#FEF08A'],
    ['bg_97_sales_checkout_chevron', 'Tốc Độ Chốt Đơn Thần Tốc', 'chevron_speed', 'left', 'grid', '#051810', '#0C5132', '#4ADE80', '#16A34A', '#166534', '#FEF08A'],
    ['bg_98_sales_unbox_crosshair', 'Soi Cận Cảnh Chi Tiết Sản Phẩm', 'crosshair_hud', 'right', 'grid', '#0E0819', '#3C1F78', '#A78BFA', '#7C3AED', '#481C8C', '#FDE047'],
    ['bg_99_sales_sound_review', 'Review Loa & Âm Thanh Hi-Fi', 'soundwave_eq', 'center', 'grid', '#100D0C', '#2B2320', '#FB923C', '#C2410C', '#7C2D12', '#FEF08A'],
    ['bg_100_sales_megalive_crimson_star', 'Mega Live Săn Sale Đỏ Hoàng Kim', 'starburst_award', 'center', 'grid', '#190508', '#5F0A18', '#FBBF24', '#E11D48', '#8F1616', '#FDE047'],
  ]),
])

/** The backdrop of an id; an unknown id gives the first one. */
export function getBackgroundPresetById(id: string | null | undefined): BackgroundPreset {
  return BACKGROUND_PRESETS.find((preset) => preset.id === id) ?? BACKGROUND_PRESETS[0]!
}
