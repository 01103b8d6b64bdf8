/*
 * Checks picture files, textures and atlases, above all that bad input is reported instead of
 * being fatal. A failed read gives null and a bad atlas line is skipped, and both leave an entry
 * in the global list of troubles. The fixture empties that list before each test, and loops over
 * several bad inputs empty it again for each one, so that the last entry belongs to the input at
 * hand.
 */
#include "stage/texture.h"

#include "stage/loader.h"
#include "stage/log.h"

#include <gtest/gtest.h>

#include <filesystem>

using namespace stage;

namespace {

Bytes bytes(const std::string& text) {
    return {text.begin(), text.end()};
}

class TextureTest : public testing::Test {
protected:
    TextureTest() { clearTroubles(); }
    // Gives an empty text if there is no trouble, so that a comparison fails instead of reading
    // past the list.
    static std::string lastTrouble() { return troubles().empty() ? "" : troubles().back().text; }

    /// A valid PNG file.
    static Bytes png(const Picture& picture) {
        const std::string path = testing::TempDir() + "texture_test.png";
        EXPECT_TRUE(writePng(path, picture));
        const Bytes file = *readFile(path);
        std::filesystem::remove(path);
        return file;
    }
};

TEST_F(TextureTest, PicturesSurviveTheirFile) {
    // The alphas 255, 128, 0 and 255 cover opaque, half transparent and empty pixels.
    const Picture picture{2, 2, {255, 0, 0, 255, 0, 64, 0, 128, 0, 0, 0, 0, 10, 20, 30, 255}};
    const auto again = readPicture(png(picture), "again");
    ASSERT_TRUE(again);
    EXPECT_EQ(again->width, 2);
    EXPECT_EQ(again->rgba, picture.rgba);
    EXPECT_FALSE(writePng("/no/such/folder/picture.png", picture));
    EXPECT_NE(lastTrouble().find("/no/such/folder/picture.png"), std::string::npos);
}

TEST_F(TextureTest, BrokenPicturesAreNamed) {
    const Bytes good = png({64, 64, Bytes(64 * 64 * 4, 200)});
    const auto changed = [&](std::size_t at, std::uint8_t value) {
        Bytes file = good;
        file.at(at) = value;
        return file;
    };
    Bytes huge = good;  // the header claims 16,000 x 4,000; its checksum is right
    const std::uint8_t size[] = {0, 0, 0x3E, 0x80, 0, 0, 0x0F, 0xA0};
    std::copy(std::begin(size), std::end(size), huge.begin() + 16);
    // The checksum covers the chunk's type and its 13 bytes of data, which are bytes 12 to 28, and
    // is stored inverted at 29, highest byte first. Without a matching one the file could be
    // refused for its checksum, and the size would go untested.
    std::uint32_t crc = 0xFFFFFFFF;
    for (std::size_t i = 12; i < 29; ++i) {
        crc ^= huge[i];
        for (int bit = 0; bit < 8; ++bit) crc = crc >> 1 ^ (crc & 1 ? 0xEDB88320 : 0);
    }
    for (std::size_t i = 0; i < 4; ++i) huge[29 + i] = static_cast<std::uint8_t>(~crc >> (24 - 8 * i));

    // The inverted byte 60 differs from the old one whatever the writer put there. The huge
    // picture must stay last, since the check after the loop reads the trouble that it left.
    const std::pair<const char*, Bytes> cases[] = {
        {"empty", {}},
        {"other format", bytes("GIF89a and so on")},
        {"short header", {good.begin(), good.begin() + 20}},
        {"cut off", {good.begin(), good.begin() + 60}},
        {"damaged data", changed(60, static_cast<std::uint8_t>(~good[60]))},
        {"WebP without a picture", bytes("RIFFsizeWEBPVP8 and nothing")},
        {"larger than its file can hold", huge},
    };
    for (const auto& [name, file] : cases) {
        clearTroubles();
        EXPECT_EQ(readPicture(file, name), nullptr) << name;
        ASSERT_EQ(troubles().size(), 1U) << name;
        // Searching backwards from position 0 can only match at the start, so this asks whether
        // the text begins with the name.
        EXPECT_EQ(lastTrouble().rfind(name, 0), 0U) << lastTrouble();
    }
    EXPECT_NE(lastTrouble().find("16000 x 4000"), std::string::npos) << lastTrouble();
}

TEST_F(TextureTest, KnowsItsSizeWithoutAWindow) {
    const int before = Texture::count();
    const auto texture = std::make_shared<Texture>(Picture{4, 2, Bytes(32)});
    EXPECT_EQ(texture->width(), 4);
    // Without a window there is nothing to upload to, and the id stays 0.
    EXPECT_EQ(texture->id(), 0U);
    EXPECT_EQ(Texture::count(), before + 1);
    texture->free();
    // Freeing twice must count down only once.
    texture->free();
    EXPECT_EQ(Texture::count(), before);
}

TEST_F(TextureTest, AtlasesNameTheirBadLines) {
    const auto texture = std::make_shared<Texture>(Picture{64, 32, Bytes(64 * 32 * 4)});
    const TextureAtlas atlas(
        texture,
        bytes("<?xml version=\"1.0\"?>\n<TextureAtlas imagePath=\"a.png\">\n"
              "<SubTexture name=\"plain\" x=\"1\" y=\"2\" width=\"3\" height=\"4\"/>\n"
              "<SubTexture name=\"trimmed\" x=\"0\" y=\"0\" width=\"64\" height=\"32\" frameX=\"-5\" "
              "frameY=\"-6\" frameWidth=\"80\" frameHeight=\"40\"/>\n"
              "<SubTexture name=\"outside\" x=\"60\" y=\"0\" width=\"5\" height=\"5\"/>\n"
              "<SubTexture name=\"plain\" x=\"9\" y=\"9\" width=\"9\" height=\"9\"/>\n"
              "<SubTexture name=\"nan\" x=\"nan\" y=\"0\" width=\"5\" height=\"5\"/>\n"
              "</TextureAtlas>"),
        "a.xml");
    // Of five entries two remain. "outside" ends at 60 + 5 = 65, beyond the width of 64, the
    // second "plain" loses to the first, and "nan" is no number. "trimmed" fills the texture
    // exactly, which is allowed.
    ASSERT_EQ(atlas.regions().size(), 2U);
    EXPECT_EQ(atlas.region("plain")->area, (Rect{1, 2, 3, 4}));
    // Without frame attributes the frame is the area's size, placed at 0, 0.
    EXPECT_EQ(atlas.region("plain")->frame, (Rect{0, 0, 3, 4}));
    EXPECT_EQ(atlas.region("trimmed")->frame, (Rect{-5, -6, 80, 40}));
    EXPECT_EQ(atlas.region("outside"), nullptr);
    ASSERT_EQ(troubles().size(), 3U);
    EXPECT_EQ(troubles()[0].text.rfind("a.xml, line 5: ", 0), 0U) << troubles()[0].text;
    EXPECT_EQ(troubles()[1].text.rfind("a.xml, line 6: ", 0), 0U) << troubles()[1].text;

    // Nothing at all, a tag that is cut off, and a wrong root element: each leaves an atlas
    // without regions and a trouble that names a line.
    for (const char* broken : {"", "<TextureAtlas>\n<SubTexture name=", "<Other/>"}) {
        clearTroubles();
        EXPECT_TRUE(TextureAtlas(texture, bytes(broken), "b.xml").regions().empty());
        EXPECT_EQ(lastTrouble().rfind("b.xml, line ", 0), 0U) << broken;
    }
}

}  // namespace
