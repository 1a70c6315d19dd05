#pragma once

#include <optional>
#include <string>
#include <string_view>

// Hashes, ciphers and their texts. Bytes are held in strings.
namespace engine::data {

std::string Sha1(std::string_view data); // 20 bytes

std::string ToHex(std::string_view bytes);

std::string ToBase64(std::string_view bytes);
// Nothing if the text is not well formed: letters in fours, with their padding. Blanks and line breaks, which
// some encoders put between them, are left out.
std::optional<std::string> FromBase64(std::string_view text);

// AES-256 in CBC mode with PKCS7 padding: a key of 32 bytes and a first block of 16. An Error tells of
// another length and of bytes that this key did not encrypt.
std::string Encrypt(std::string_view data, std::string_view key, std::string_view firstBlock);
std::string Decrypt(std::string_view data, std::string_view key, std::string_view firstBlock);

}
