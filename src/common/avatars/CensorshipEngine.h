#pragma once

#include "engine/core/Ref.h"

namespace common {

// Finds forbidden words in what players write. All engines share one list, which the content server
// delivers encrypted; a copy in the preferences serves until it has arrived, and while offline.
class CensorshipEngine final : public Owner {
public:
    CensorshipEngine(); // starts a download of the list

    // Returns whether the value holds a listed word. `text` receives the value; with `mask`, every letter of
    // a listed word has become "#". Words are plain text, and case is ignored. One that the list has between
    // spaces isn't found inside of other words.
    static bool FindBadWord(bool mask, const std::string& value, std::string& text);
    static std::string Masked(const std::string& value);

    // Base64 of AES-CBC with the deployment's key. DecryptString throws an Error for anything else.
    static std::string EncryptString(const std::string& plainText);
    static std::string DecryptString(const std::string& cipherText);
};

}
