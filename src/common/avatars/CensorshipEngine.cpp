/*
 * Keeps one list of forbidden words for all engines and searches texts for them. The constructor
 * fills an empty list from the encrypted copy in the preferences, then asks for a download, whose
 * callback replaces both list and copy. FindBadWord reads whatever list is there at the call, so
 * it finds nothing as long as the list is empty. The search runs on lowered text without invisible
 * letters and maps each hit back to the original.
 */
#include "common/avatars/CensorshipEngine.h"

#include "common/base/Deployment.h"
#include "common/base/Log.h"
#include "common/base/LowerCase.h"
#include "common/content/RemoteAssetManager.h"

#include "engine/data/Crypto.h"
#include "engine/data/Preferences.h"
#include "engine/scene/PerRun.h"
#include "engine/text/Letter.h"
#include "engine/text/Utf16.h"

namespace common {

namespace {

constexpr char storedCopyKey[] = "CENSORSHIP";

engine::PerRun<std::vector<std::u32string>> words; // in lower case

// Throws, and keeps the old list, if the text is not an encrypted list.
void UseList(const std::string& cipherText)
{
    // Decrypting and parsing come before the clear, so a failure in them leaves the old list in
    // use.
    const Json list = Json::Parse(CensorshipEngine::DecryptString(cipherText));
    if (!list["words"].IsArray())
        throw Error("it has no words");
    words->clear();
    // Empty or blank words must stay out: FindBadWord reads the first and last letter of each
    // entry, and an empty word would match everywhere.
    for (const Json& entry : list["words"])
        if (const std::string word = entry["word"].Text(); word.find_first_not_of(' ') != word.npos)
            words->push_back(LowerCaseLetters(word));
}

// A server with a new key has replaced the one that encrypted the copy. The download follows anyway.
void UseStoredCopy()
{
    try {
        UseList(engine::data::Preferences::Instance().Text(storedCopyKey));
    } catch (const Error& error) {
        Log(Format("the stored list of forbidden words is not used: {0}", error.what()));
    }
}

}

CensorshipEngine::CensorshipEngine()
{
    using engine::data::Preferences;
    if (words->empty() && Preferences::Instance().Has(storedCopyKey))
        UseStoredCopy();

    const auto assets = RemoteAssetManager::Instance();
    if (!assets || assets->CdnBase().empty())
        return;
    const auto loaded = [](bool success, const Json& file) {
        if (!success)
            return;
        try {
            UseList(file["line"].Text());
            // Stored only after UseList has accepted it, so an unreadable download does not
            // replace a usable copy.
            Preferences::Instance().Set(storedCopyKey, file["line"].Text());
        } catch (const Error& error) {
            LogWarning(Format("the list of forbidden words cannot be read: {0}", error.what()));
        }
    };
    assets->LoadJSON("censorship.encrypted.json", RemoteAssetManager::CacheRefreshInterval::EveryDay, this,
                     loaded);
}

bool CensorshipEngine::FindBadWord(bool mask, const std::string& value, std::string& text)
{
    std::u32string letters = engine::text::Letters(value);
    const std::u32string lowered = LowerCaseLetters(value);
    std::u32string drawn;
    // The same index is used in the lowered and the original letters, so lowering has to keep one
    // letter for each letter.
    std::vector<size_t> places; // in the whole text, of the letters that are drawn
    for (size_t place = 0; place < lowered.size(); ++place) {
        if (engine::text::IsInvisible(lowered[place]))
            continue;
        drawn.push_back(lowered[place]);
        places.push_back(place);
    }
    // At the start of the text, at - 1 wraps around to the largest size_t, which fails the range
    // test and counts as no letter.
    const auto hasLetterAt = [&](size_t at) {
        return at < drawn.size() && engine::text::IsLetter(drawn[at]);
    };
    bool isFound = false;
    for (const std::u32string& entry : *words) {
        // At a side with a space, no letter may follow.
        const bool beginsApart = entry.front() == U' ';
        const bool endsApart = entry.back() == U' ';
        // One space is cut from each marked side: " bad " has 5 letters, and substr(1, 3) leaves
        // "bad". It is then not found in "badge", where a letter follows.
        const std::u32string word = entry.substr(beginsApart, entry.size() - beginsApart - endsApart);
        // Going on at the next letter also finds overlapping hits: "aa" in "aaa" is found at 0 and
        // 1, so all three are masked.
        for (size_t at = drawn.find(word); at != drawn.npos; at = drawn.find(word, at + 1)) {
            if ((beginsApart && hasLetterAt(at - 1)) || (endsApart && hasLetterAt(at + word.size())))
                continue;
            for (size_t letter = at; letter < at + word.size(); ++letter)
                letters[places[letter]] = U'#';
            isFound = true;
        }
    }
    text = value;
    // The text is rebuilt from its letters only after a hit; otherwise the caller gets the value
    // unchanged.
    if (mask && isFound) {
        text.clear();
        for (const char32_t letter : letters)
            engine::text::AppendLetter(text, letter);
    }
    return isFound;
}

std::string CensorshipEngine::Masked(const std::string& value)
{
    std::string text;
    FindBadWord(true, value, text);
    return text;
}

std::string CensorshipEngine::EncryptString(const std::string& plainText)
{
    const Deployment& keys = Deployment::Current();
    return engine::data::ToBase64(
        engine::data::Encrypt(plainText, keys.censorshipKey, keys.censorshipFirstBlock));
}

// Undoes the steps of EncryptString in reverse order, with the same key and first block.
std::string CensorshipEngine::DecryptString(const std::string& cipherText)
{
    const auto bytes = engine::data::FromBase64(cipherText);
    if (!bytes)
        throw Error("the text is not Base64");
    const Deployment& keys = Deployment::Current();
    return engine::data::Decrypt(*bytes, keys.censorshipKey, keys.censorshipFirstBlock);
}

}
