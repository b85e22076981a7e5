/*
 * Sites by what their pictures are. A wrong entry costs an article all its photos, a missing one little: logos
 * fall by their names and sizes as well.
 */

/** Bought photos, clip art, documents and school papers: the name counts anywhere, also in a file's name. */
export const JUNK_PICTURE_SITE_NAMES = [
  // Photo agencies, clip art and icons.
  'shutterstock',
  'gettyimages',
  'istockphoto',
  'alamy',
  'dreamstime',
  'depositphotos',
  '123rf',
  'stock.adobe.com',
  'ftcdn.net',
  'freepik',
  'vecteezy',
  'vectorstock',
  'bigstockphoto',
  'canstockphoto',
  'agefotostock',
  'pond5',
  'rawpixel',
  'pngtree',
  'pngwing',
  'pngegg',
  'cleanpng',
  'kindpng',
  'pngitem',
  'seekpng',
  'stickpng',
  'lovepik',
  'pikbest',
  'clipart',
  'flaticon',
  'iconfinder',
  'icons8',
  'thenounproject',
  // Documents and papers.
  'scribd',
  'slideshare',
  'issuu',
  'researchgate',
  'docplayer',
  'slideplayer',
  'yumpu',
  '123docz',
  // Laws.
  'indiankanoon',
  'egazette',
  'lawinsider',
  // Homework.
  'chegg',
  'coursehero',
  'brainly',
  'studocu',
  // Pins, thumbnails of searches, avatars.
  'pinterest.com/pin',
  'mm.bing.net',
  'bing.com/th?',
  'gravatar.com',
  // Adverts.
  'doubleclick',
  'googlesyndication',
] as const

/** Sites whose names are part of ordinary words: only the host itself counts. */
export const JUNK_PICTURE_HOSTS = ['canva.com', 'academia.edu', 'tailieu.vn', 'legislation.gov.uk'] as const

/** Where news sites keep their logos, icons and default pictures. */
export const STATIC_ASSET_HOSTS = [
  's1.vnecdn.net',
  'static.vnexpress.net',
  'static.tuoitre.vn',
  'static.thanhnien.vn',
  'static.dantri.com.vn',
  'static.vietnamnet.vn',
  'static.laodong.vn',
  'static.tienphong.vn',
  'static.nhandan.vn',
  'static.nld.com.vn',
  'static.vtv.vn',
  'static.vov.vn',
  'static.znews.vn',
] as const

/** Portals that stamp a banner on the picture they publish for sharing. */
export const BANNER_STAMPING_PORTALS = [
  'kenh14.vn',
  'afamily.vn',
  'cafef.vn',
  'cafebiz.vn',
  'genk.vn',
  'soha.vn',
  'gamek.vn',
  'autopro.com.vn',
] as const

/** Sites whose pictures are photos of editors. */
export const TRUSTED_PHOTO_HOSTS = [
  // National news sites and their picture hosts.
  'vnexpress.net',
  'vnecdn.net',
  'tuoitre.vn',
  'mediacdn.vn',
  'thanhnien.vn',
  'dantri.com.vn',
  'dantricdn.com',
  'vietnamnet.vn',
  'vnncdn.net',
  'znews.vn',
  'zadn.vn',
  'laodong.vn',
  'tienphong.vn',
  'nhandan.vn',
  'nld.com.vn',
  'vtv.vn',
  'vov.vn',
  'vietnamplus.vn',
  'baotintuc.vn',
  'vtcnews.vn',
  'sggp.org.vn',
  'qdnd.vn',
  'baochinhphu.vn',
  // Technology news of the country.
  'genk.vn',
  'tinhte.vn',
  // Phone and electronics shops.
  'thegioididong.com',
  'fptshop.com.vn',
  'cellphones.com.vn',
  // Agencies and broadcasters of the world.
  'reuters.com',
  'apnews.com',
  'afp.com',
  'bbc.co.uk',
  'cnn.com',
  'aljazeera.com',
  // Technology news of the world.
  'theverge.com',
  'techcrunch.com',
  'engadget.com',
  'wired.com',
  'arstechnica.com',
  'cnet.com',
  'gsmarena.com',
  'tomshardware.com',
  '9to5mac.com',
  'androidauthority.com',
  // Games.
  'ign.com',
  'gamespot.com',
  'polygon.com',
  // Free photos.
  'unsplash.com',
  'pexels.com',
  'pixabay.com',
] as const
