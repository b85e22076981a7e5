/** Found in the text of stories about crime, accidents and death. */
export const OFFLINE_RED_X_TRIGGER_RE =
  /khởi tố|bắt giữ|tang vật|ma túy|tai nạn|tử vong|hành hung|truy nã|phạt tù/i
