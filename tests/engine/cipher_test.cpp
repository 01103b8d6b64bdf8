/*
 * Pins down the two encodings of game files: text that is encrypted into Base64, and binary files
 * with extra bytes mixed in. Fixed pairs of input and output guard the text form against change,
 * and round trips cover various lengths. Unreadable input must give an empty optional instead of
 * wrong data.
 */
#include "engine/cipher.h"

#include <gtest/gtest.h>

#include <numeric>

using stage::Bytes;

TEST(Cipher, ReadsAndWritesTheCommonForm) {
    const std::string text = "{\"sys\":{\"heroSpeed\":250}}", hidden = "X83+CxcFBnRfTbcH4fO/cDaB531HkoL7E1Rr2LB7x2s=";
    EXPECT_EQ(Util::encryptString(text), hidden);
    EXPECT_EQ(Util::decryptString(hidden), text);
    // Naming both keys gives the same as leaving them out, so these are the defaults.
    EXPECT_EQ(Util::decryptString(hidden, "7d0e3f91ac06b2e8", "e90a0343e85550b9"), text);
    // Whatever follows the line break is ignored.
    EXPECT_EQ(Util::decryptString(hidden + "\nmore"), text);
    EXPECT_EQ(Util::encryptString("Now is the time", "0123456789abcdef", "1234567890abcdef"),
              "5cfN3ocr8nzAMbSQ/rTX7w==");
    // Lengths of 1, 8 and 12 bytes, as each Cyrillic letter takes two in UTF-8.
    for (const std::string other : {"a", "12345678", "Тобрин"})
        EXPECT_EQ(Util::decryptString(Util::encryptString(other).value()), other);
}

TEST(Cipher, RefusesWhatItCannotRead) {
    const std::string hidden = Util::encryptString("some text").value();
    EXPECT_FALSE(Util::decryptString(""));
    EXPECT_FALSE(Util::decryptString("{\"sys\": {}}"));
    // Without its first four characters this is still Base64, but three bytes short.
    EXPECT_FALSE(Util::decryptString(hidden.substr(4)));
    EXPECT_FALSE(Util::decryptString(hidden, "0123456789abcdef"));
    // The key is two digits too short here; in the next line the length is right but x and y
    // aren't hexadecimal.
    EXPECT_FALSE(Util::decryptString(hidden, "7d0e3f91ac06b2"));
    EXPECT_FALSE(Util::decryptString(hidden, "7d0e3f91ac06b2xy"));
    EXPECT_FALSE(Util::encryptString(""));
}

TEST(Cipher, ScrambledFilesComeBack) {
    // Three bytes lead, and one filler follows each full block of 256: 512 + 3 + 2 = 517.
    const std::pair<std::size_t, std::size_t> sizes[] = {{0, 3}, {255, 258}, {256, 260}, {300, 304}, {512, 517}};
    for (const auto& [size, scrambledSize] : sizes) {
        Bytes file(size);
        std::iota(file.begin(), file.end(), std::uint8_t{1});
        Bytes scrambled = Util::encryptZip(file);
        ASSERT_EQ(scrambled.size(), scrambledSize);
        // Shows where the filler sits: byte 255 lands at 258, the filler at 259 and byte 256 at
        // 260. Smaller files have no index 260.
        if (size > 256) {
            EXPECT_EQ(scrambled[258], file[255]);
            EXPECT_EQ(scrambled[260], file[256]);
        }
        // Changing the first byte must not alter the result.
        scrambled[0] ^= 0xFF;
        EXPECT_EQ(Util::decryptZip(scrambled), file);
    }
    EXPECT_FALSE(Util::decryptZip(Bytes(2)));
    EXPECT_FALSE(Util::decryptZip(Bytes(3 + 256))) << "the filler is missing";
}
