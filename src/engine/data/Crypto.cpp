#include "engine/data/Crypto.h"

#include "engine/core/Error.h"

#include <algorithm>
#include <memory>

#include <openssl/evp.h>

namespace engine::data {

namespace {

const unsigned char* Bytes(std::string_view data)
{
    return reinterpret_cast<const unsigned char*>(data.data());
}

unsigned char* Bytes(std::string& data)
{
    return reinterpret_cast<unsigned char*>(data.data());
}

std::string Cipher(std::string_view data, std::string_view key, std::string_view firstBlock, bool encrypt)
{
    if (key.size() != 32 || firstBlock.size() != 16)
        throw ArgumentError("AES-256 needs a key of 32 bytes and a first block of 16.");
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                            EVP_CIPHER_CTX_free);
    std::string result(data.size() + 16, '\0');
    int length = 0;
    int rest = 0;
    if (!EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, Bytes(key), Bytes(firstBlock),
                           encrypt) ||
        !EVP_CipherUpdate(context.get(), Bytes(result), &length, Bytes(data),
                          static_cast<int>(data.size())) ||
        !EVP_CipherFinal_ex(context.get(), Bytes(result) + length, &rest))
        throw Error("The cipher refuses the data.");
    result.resize(length + rest);
    return result;
}

}

std::string Sha1(std::string_view data)
{
    std::string hash(20, '\0');
    EVP_Digest(data.data(), data.size(), Bytes(hash), nullptr, EVP_sha1(), nullptr);
    return hash;
}

std::string ToHex(std::string_view bytes)
{
    std::string text;
    for (unsigned char byte : bytes) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

std::string ToBase64(std::string_view bytes)
{
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0'); // the library appends a terminating zero
    EVP_EncodeBlock(Bytes(text), Bytes(bytes), static_cast<int>(bytes.size()));
    text.pop_back();
    return text;
}

std::optional<std::string> FromBase64(std::string_view text)
{
    std::string letters(text);
    std::erase_if(letters, [](char letter) {
        return letter == ' ' || letter == '\t' || letter == '\r' || letter == '\n';
    });
    size_t padding = letters.size() - (letters.find_last_not_of('=') + 1);
    bool wellFormed = letters.size() % 4 == 0 && padding <= 2 &&
                      std::all_of(letters.begin(), letters.end() - padding, [](unsigned char letter) {
                          return (letter < 128 && std::isalnum(letter)) || letter == '+' || letter == '/';
                      });
    if (!wellFormed)
        return std::nullopt;
    std::string bytes(letters.size() / 4 * 3, '\0');
    EVP_DecodeBlock(Bytes(bytes), Bytes(letters), static_cast<int>(letters.size()));
    bytes.resize(bytes.size() - padding);
    return bytes;
}

std::string Encrypt(std::string_view data, std::string_view key, std::string_view firstBlock)
{
    return Cipher(data, key, firstBlock, true);
}

std::string Decrypt(std::string_view data, std::string_view key, std::string_view firstBlock)
{
    return Cipher(data, key, firstBlock, false);
}

}
