/*
 * Sets up the close-up book of photographs: its atlas, cover, 18 pages and where they lie.
 */
#include "game/places/village/album.h"

Album::Album()
    : BookCloseUp({.atlas = "photoalbum",
                   .cover = "photo_album_cover",
                   .page = "album_page",
                   .pages = 18,
                   .place = {960, 550},
                   .pagesAt = {-344, -227},
                   .hiddenScale = 0.85}) {}
