/*
 * Draws strings into textures with FreeType. TextField::setText decodes the UTF-8 text and runs
 * setLetters over it twice, first to measure and then to copy each letter's bitmap into a picture
 * of that size, which becomes the field's region. The font faces are opened once and shared by the
 * fields, so the size has to be set on the face before each layout.
 */
#include "stage/display.h"
#include "stage/log.h"
#include "stage/module.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <cmath>
#include <cstdlib>

namespace stage {

static constexpr const char* plainFont = "DejaVuSans.ttf";
static constexpr const char* storyFont = "GentiumBookPlus-Italic.ttf";
static constexpr const char* systemFolders[] = {"/usr/share/fonts/truetype/dejavu/",
                                                "/usr/share/fonts/truetype/gentiumplus/", "/usr/share/fonts/dejavu/",
                                                "/usr/share/fonts/TTF/", "/usr/local/share/fonts/"};
static constexpr char32_t unreadable = 0xFFFD;

// FreeType returns 0 for success, hence the negations. The application's own folder comes first,
// then the system folders in their order; null means that none had the font.
static FT_Face openFont(const std::string& file) {
    static FT_Library library = nullptr;
    FT_Face face = nullptr;
    if (!library && FT_Init_FreeType(&library)) return nullptr;
    if (!FT_New_Face(library, (applicationFolder() + file).c_str(), 0, &face)) return face;
    for (const char* folder : systemFolders)
        if (!FT_New_Face(library, (folder + file).c_str(), 0, &face)) return face;
    report("file", file + ": no such font here");
    return nullptr;
}

// Each face is opened at its first use and kept, and a failure is kept too. Story lettering falls
// back to the plain face, which may itself be null.
static FT_Face font(Lettering lettering) {
    static const FT_Face plain = openFont(plainFont);
    if (lettering == Lettering::plain) return plain;
    static const FT_Face story = openFont(storyFont);
    return story ? story : plain;
}

static std::u32string decoded(const std::string& utf8) {
    std::u32string result;
    for (std::size_t i = 0; i < utf8.size();) {
        const auto first = static_cast<unsigned char>(utf8[i++]);
        // The number of bytes that should follow, or -1 for a byte that can't begin a letter. C3
        // A9 gives 1: C3 & 1F is 3, and 3 << 6 | 29 makes E9, which is é.
        const int more = first < 0x80 ? 0 : first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : -1;
        char32_t letter = more == 0 ? first : first & (0x3F >> std::max(more, 0));
        int missing = std::abs(more);
        for (; missing > 0 && i < utf8.size() && (utf8[i] & 0xC0) == 0x80; --missing)
            letter = letter << 6 | static_cast<char32_t>(utf8[i++] & 0x3F);
        // A letter cut short becomes one replacement character. The byte that broke it off hasn't
        // been consumed, so it is read as the start of the next letter.
        result += missing || more < 0 ? unreadable : letter;
    }
    return result;
}

/// Walks over the letters: place(face, x, baseline) with each letter loaded. Gives the size of the whole.
template <class Place>
static Point setLetters(FT_Face face, const std::u32string& letters, const Place& place) {
    // FreeType measures in 1/64 pixel. The descender is negative below the baseline, so its sign
    // is turned for the depth.
    const double lineHeight = static_cast<double>(face->size->metrics.height) / 64;
    const double ascent = static_cast<double>(face->size->metrics.ascender) / 64;
    const double depth = -static_cast<double>(face->size->metrics.descender) / 64;
    double x = 0, top = 0, width = 0;
    unsigned previous = 0;
    for (const char32_t letter : letters) {
        if (letter == '\n') {
            x = 0;
            top += lineHeight;
            previous = 0;
            continue;
        }
        const unsigned glyph = FT_Get_Char_Index(face, letter);
        FT_Vector kerning{};
        if (previous) FT_Get_Kerning(face, previous, glyph, FT_KERNING_DEFAULT, &kerning);
        previous = glyph;
        // Rendering leaves the bitmap in the face's only glyph slot, so `place` must use it before
        // the next letter is loaded. A letter that can't be loaded takes no room.
        if (FT_Load_Glyph(face, glyph, FT_LOAD_RENDER | FT_LOAD_TARGET_LIGHT)) continue;
        x += static_cast<double>(kerning.x) / 64;
        place(x, top + ascent);
        x += static_cast<double>(face->glyph->advance.x) / 64;
        width = std::max(width, x);
    }
    return {std::ceil(width), std::ceil(top + ascent + depth)};
}

TextField::TextField(std::string line, double size, std::uint32_t color, Lettering lettering)
    : size_(size), color_(color), lettering_(lettering) {
    setText(line);
}

void TextField::setText(const std::string& newText) {
    if (newText == text_) return;
    text_ = newText;
    region_ = {};
    const FT_Face face = font(lettering_);
    // At 72 dots per inch a point is a pixel, so size_ counts pixels: 18 is passed as 1152
    // sixty-fourths. On failure the region stays empty, as it was cleared above.
    if (text_.empty() || !face || FT_Set_Char_Size(face, 0, std::lround(size_ * 64), 72, 72)) return;

    const std::u32string letters = decoded(text_);
    const Point size = setLetters(face, letters, [](double, double) {});
    Picture picture{static_cast<int>(size.x), static_cast<int>(size.y), {}};
    if (!picture.width) return;
    picture.rgba.resize(static_cast<std::size_t>(picture.width) * static_cast<std::size_t>(picture.height) * 4);
    setLetters(face, letters, [&](double at, double baseline) {
        const FT_Bitmap& glyph = face->glyph->bitmap;
        const int left = static_cast<int>(std::lround(at)) + face->glyph->bitmap_left;
        const int top = static_cast<int>(std::lround(baseline)) - face->glyph->bitmap_top;
        for (int row = 0; row < static_cast<int>(glyph.rows); ++row)
            for (int column = 0; column < static_cast<int>(glyph.width); ++column) {
                const int px = left + column, py = top + row;
                // Parts of a letter can reach beyond the measured size, which is made of advances
                // and not of ink, so they are cut off here.
                if (px < 0 || py < 0 || px >= picture.width || py >= picture.height) continue;
                const std::uint8_t ink = glyph.buffer[row * glyph.pitch + column];
                std::uint8_t* pixel =
                    &picture.rgba[(static_cast<std::size_t>(py) * static_cast<std::size_t>(picture.width) +
                                   static_cast<std::size_t>(px)) *
                                  4];
                // The same value in all four channels is white with premultiplied alpha; color_
                // plays no part here. Where letters overlap the stronger ink stays: 40 over 200
                // leaves 200.
                std::fill_n(pixel, 4, std::max(*pixel, ink));
            }
    });
    region_ = wholeOf(std::make_shared<Texture>(picture));
}

}  // namespace stage
