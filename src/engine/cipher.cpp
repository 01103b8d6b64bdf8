/*
 * Turns texts and files into the game's hidden forms and back. A text goes through cipherOf, which
 * reads key and start vector, and then run, which drives nettle's CBC functions; encryptString
 * pads before and writes Base64 after, and decryptString undoes the same steps in reverse. Files
 * take a way without any key: lead bytes in front and a filler after each full block of 256. Both
 * directions share the constants below, so they have to change together.
 */
#include "engine/cipher.h"

#include <nettle/base64.h>
#include <nettle/cbc.h>
#include <nettle/des.h>

#include <algorithm>
#include <array>
#include <charconv>

using stage::Bytes;

// Must be text of 16 hexadecimal digits, like the vector below, or a call that passes "none" gets
// nothing back.
static constexpr std::string_view defaultKey = CIPHER_KEY;
static constexpr std::string_view defaultVector = CIPHER_VECTOR;

static constexpr std::array<std::uint8_t, 3> leadBytes{0x54, 0x0B, 0x9E};
static constexpr std::uint8_t fillerByte = 0xA7;
// Counted in bytes of the plain file. Another spacing makes files that were hidden before
// unreadable.
static constexpr std::size_t blockBetweenFillers = 256;

namespace {

using Block = std::array<std::uint8_t, DES_BLOCK_SIZE>;
// Good for one text only: the CBC functions overwrite vector with the last encrypted block as they
// go.
struct Cipher {
    des_ctx des;
    Block vector;
};

std::optional<Block> readHex(std::string_view text) {
    Block block;
    if (text.size() != 2 * block.size()) return std::nullopt;
    for (std::size_t i = 0; i < block.size(); ++i) {
        const char* digits = text.data() + 2 * i;
        // from_chars stops at the first character that is no digit, so the end pointer shows
        // whether both were read: "5G" stops after one and is refused. Two digits can't exceed
        // 255, so overflow needs no check.
        if (std::from_chars(digits, digits + 2, block[i], 16).ptr != digits + 2) return std::nullopt;
    }
    return block;
}

std::optional<Cipher> cipherOf(std::string_view keyText, std::string_view vectorText) {
    const auto key = readHex(keyText == "none" ? defaultKey : keyText);
    const auto vector = readHex(vectorText == "none" ? defaultVector : vectorText);
    if (!key || !vector) return std::nullopt;
    Cipher cipher{{}, *vector};
    des_set_key(&cipher.des, key->data());
    return cipher;
}

// Step is a template argument so that the lambda captures nothing and converts to the plain
// function pointer that nettle wants. It also turns the const void* back into a des_ctx. The
// length must be a multiple of DES_BLOCK_SIZE.
template <auto Step>
void run(Cipher& cipher, std::size_t length, std::uint8_t* to, const std::uint8_t* from, decltype(cbc_encrypt) mode) {
    const auto step = [](const void* des, std::size_t size, std::uint8_t* out, const std::uint8_t* in) {
        Step(static_cast<const des_ctx*>(des), size, out, in);
    };
    mode(&cipher.des, step, DES_BLOCK_SIZE, cipher.vector.data(), length, to, from);
}

int base64Value(char c) {
    if (c >= 'A' && c <= 'Z') return c - 'A';
    if (c >= 'a' && c <= 'z') return c - 'a' + 26;
    if (c >= '0' && c <= '9') return c - '0' + 52;
    return c == '+' ? 62 : c == '/' ? 63 : -1;
}

/// Reads up to the first character that isn't Base64, so that padding or a line's end may follow.
Bytes readBase64(std::string_view text) {
    Bytes bytes;
    unsigned bits = 0;
    int count = 0;
    for (const char c : text) {
        const int value = base64Value(c);
        if (value < 0) break;
        // "QUI=" gives 16, 20 and 8. After two characters 12 bits are there: 1044 >> 4 is 65, and
        // 4 bits stay. The third makes 10, and the low byte of 66824 >> 2 is 66. Used bits aren't
        // cleared; the cast to a byte drops them.
        bits = bits << 6 | static_cast<unsigned>(value);
        count += 6;
        if (count < 8) continue;
        count -= 8;
        bytes.push_back(static_cast<std::uint8_t>(bits >> count));
    }
    return bytes;
}

}  // namespace

std::optional<std::string> Util::decryptString(std::string_view text, std::string_view key, std::string_view vector) {
    auto cipher = cipherOf(key, vector);
    const Bytes bytes = readBase64(text);
    // CBC yields whole blocks only, and plain.back() below needs at least one byte.
    if (!cipher || bytes.empty() || bytes.size() % DES_BLOCK_SIZE != 0) return std::nullopt;
    std::string plain(bytes.size(), '\0');
    run<des_decrypt>(*cipher, plain.size(), reinterpret_cast<std::uint8_t*>(plain.data()), bytes.data(), cbc_decrypt);
    // The last bytes tell how many of them were added.
    const auto added = static_cast<std::uint8_t>(plain.back());
    // Has to come before the next check, which steps back by added and would leave the string if
    // it were larger than the text.
    if (added < 1 || added > DES_BLOCK_SIZE) return std::nullopt;
    if (!std::all_of(plain.end() - added, plain.end(), [&](char c) { return c == plain.back(); })) return std::nullopt;
    plain.resize(plain.size() - added);
    return plain;
}

std::optional<std::string> Util::encryptString(std::string_view text, std::string_view key, std::string_view vector) {
    auto cipher = cipherOf(key, vector);
    if (!cipher || text.empty()) return std::nullopt;
    // From 1 to 8, never 0, so that decryptString finds a count at the end of any text: 5
    // characters get three bytes of value 3, and 8 characters get eight of value 8.
    const std::size_t added = DES_BLOCK_SIZE - text.size() % DES_BLOCK_SIZE;
    Bytes bytes(text.begin(), text.end());
    bytes.insert(bytes.end(), added, static_cast<std::uint8_t>(added));
    run<des_encrypt>(*cipher, bytes.size(), bytes.data(), bytes.data(), cbc_encrypt);
    // Room for the closing "=" too: 8 bytes become 12 characters. base64_encode_raw adds no
    // terminator.
    std::string base64(BASE64_ENCODE_RAW_LENGTH(bytes.size()), '\0');
    base64_encode_raw(base64.data(), bytes.size(), bytes.data());
    return base64;
}

std::optional<Bytes> Util::decryptZip(std::span<const std::uint8_t> file) {
    if (file.size() < leadBytes.size()) return std::nullopt;
    Bytes plain;
    plain.reserve(file.size());
    for (auto rest = file.subspan(leadBytes.size()); !rest.empty();) {
        // A full block is always followed by a filler, even at the end of the file, so exactly 256
        // bytes can't be left over.
        if (rest.size() == blockBetweenFillers) return std::nullopt;  // cut off before the filler
        const std::size_t block = std::min(blockBetweenFillers, rest.size());
        plain.insert(plain.end(), rest.begin(), rest.begin() + static_cast<std::ptrdiff_t>(block));
        // Steps over the filler; a shorter last block has none. For a plain file of 300 bytes rest
        // shrinks from 301 to 44 to 0.
        rest = rest.subspan(std::min(block + 1, rest.size()));
    }
    return plain;
}

Bytes Util::encryptZip(std::span<const std::uint8_t> file) {
    Bytes hidden(leadBytes.begin(), leadBytes.end());
    hidden.reserve(leadBytes.size() + file.size() + file.size() / blockBetweenFillers);
    for (std::size_t i = 0; i < file.size(); ++i) {
        hidden.push_back(file[i]);
        if (i % blockBetweenFillers == blockBetweenFillers - 1) hidden.push_back(fillerByte);
    }
    return hidden;
}
