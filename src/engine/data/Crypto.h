#pragma once

#include <optional>
#include <string>
#include <string_view>

// Hashes, ciphers and text encodings of binary data. Bytes are held in strings.
namespace engine::data {

std::string Sha1(std::string_view data); // 20 bytes

std::string ToHex(std::string_view bytes);

std::string ToBase64(std::string_view bytes);
// Returns nullopt unless the text is valid, padded Base64. Spaces and line breaks, which some encoders
// insert, are ignored.
std::optional<std::string> FromBase64(std::string_view text);

// AES-256 in CBC mode with PKCS7 padding. The key has 32 bytes and `firstBlock`, the initialisation vector,
// 16. These throw an Error for other lengths, and for data that cannot be decrypted with the key.
std::string Encrypt(std::string_view data, std::string_view key, std::string_view firstBlock);
std::string Decrypt(std::string_view data, std::string_view key, std::string_view firstBlock);

}
