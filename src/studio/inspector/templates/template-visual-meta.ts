/** How a template is offered: a short title, a tag of two words, and its layout in a few. */
export interface TemplateVisualMeta {
  shortTitle: string
  shortTitleEn: string
  badge: string
  badgeEn: string
  visualSummary: string
  visualSummaryEn: string
}

export const TEMPLATE_VISUAL_META: Readonly<Record<string, TemplateVisualMeta>> = {
  news_60giay: {
    shortTitle: 'Bản Tin 2 Pha',
    shortTitleEn: '2-Phase Studio',
    badge: '2 Pha',
    badgeEn: '2-Phase',
    visualSummary: 'Bìa mờ dần → Video rộng',
    visualSummaryEn: 'Fade cover → Wide video',
  },
  news_vireo28: {
    shortTitle: 'Tiêu Đề Đáy',
    shortTitleEn: 'Persistent Deck',
    badge: 'Cố định',
    badgeEn: 'Locked',
    visualSummary: 'Giữ chữ nửa dưới suốt video',
    visualSummaryEn: 'Locked lower headline throughout',
  },
  news_headline_top: {
    shortTitle: 'Tiêu Đề Đỉnh',
    shortTitleEn: 'Top Headline',
    badge: 'Chữ trên',
    badgeEn: 'Top Bar',
    visualSummary: 'Hộp chữ đỉnh · Ảnh ở giữa',
    visualSummaryEn: 'Top title box · Clean center',
  },
  news_vtv_broadcast: {
    shortTitle: 'Trường Quay TV',
    shortTitleEn: 'Studio Monitor',
    badge: 'Studio',
    badgeEn: 'Monitor',
    visualSummary: 'Thanh tiêu đề · Khung màn hình',
    visualSummaryEn: 'Header bar · Framed monitor',
  },
  news_dantri: {
    shortTitle: 'Ảnh Sạch Tối Giản',
    shortTitleEn: 'Clean Photo',
    badge: 'Ảnh sạch',
    badgeEn: 'Clean',
    visualSummary: 'Tab trái · Cảnh 2 sạch 100%',
    visualSummaryEn: 'Left tab · 100% clean body',
  },
  news_dual_stack_equal: {
    shortTitle: '2 Khung Đều',
    shortTitleEn: 'Equal Split',
    badge: 'Trên/Dưới',
    badgeEn: '50/50',
    visualSummary: 'Ảnh trên & dưới đều nhau',
    visualSummaryEn: 'Top & bottom equal scale',
  },
  news_dual_stack_top_zoom: {
    shortTitle: '2 Khung (Trên Zoom)',
    shortTitleEn: 'Top Zoom Split',
    badge: 'Trên zoom',
    badgeEn: 'Top Zoom',
    visualSummary: 'Trên zoom cận · Dưới giữ nguyên',
    visualSummaryEn: 'Top close-up · Bottom normal',
  },
  news_dual_stack_bottom_zoom: {
    shortTitle: '2 Khung (Dưới Zoom)',
    shortTitleEn: 'Bottom Zoom Split',
    badge: 'Dưới zoom',
    badgeEn: 'Bot Zoom',
    visualSummary: 'Trên giữ nguyên · Dưới zoom cận',
    visualSummaryEn: 'Top normal · Bottom close-up',
  },
  news_showbiz_deeplove: {
    shortTitle: 'Giải Trí Nổi Bật',
    shortTitleEn: 'Entertainment',
    badge: 'Giải trí',
    badgeEn: 'Pop Style',
    visualSummary: '3 icon ♥★▲ · Giữ chữ giữa',
    visualSummaryEn: '3 badges ♥★▲ · Centered deck',
  },
  news_editorial_card: {
    shortTitle: 'Thẻ Tạp Chí Sáng',
    shortTitleEn: 'Magazine Card',
    badge: 'Thẻ trắng',
    badgeEn: 'Light Card',
    visualSummary: 'Ảnh trên · Thẻ trắng chữ đen',
    visualSummaryEn: 'Top photo · Ivory card below',
  },
  sales_blue_map: {
    shortTitle: 'Sản Phẩm Nền Xanh',
    shortTitleEn: 'Product Showcase',
    badge: 'Bán hàng',
    badgeEn: 'Promo',
    visualSummary: 'Toàn khung · Né nút bấm dưới',
    visualSummaryEn: 'Full frame · Bottom safe zone',
  },
  sales_split_shin: {
    shortTitle: 'Review Chia Đôi',
    shortTitleEn: 'Split Review',
    badge: 'Chia đôi',
    badgeEn: 'Split',
    visualSummary: '2 khung trái/phải · Hộp kem',
    visualSummaryEn: 'Left/right split · Cream card',
  },
}
