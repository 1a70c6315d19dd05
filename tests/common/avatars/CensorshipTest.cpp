/*
 * Checks that listed words are masked in texts and that the encrypted word list is stored and
 * replaced correctly. The fixture fixes the encryption values, encrypts lists the way the engine
 * expects them and serves them as downloads. Engines are only created; the masking itself is asked
 * for through static functions.
 */
#include "common/avatars/CensorshipEngine.h"

#include "common/base/Deployment.h"
#include "common/content/ContentTest.h"
#include "engine/data/Preferences.h"

using namespace common;

namespace {

class Censorship : public ContentTest {
protected:
    Censorship()
    {
        Deployment::Current().censorshipKey = std::string(32, 'k');
        Deployment::Current().censorshipFirstBlock = std::string(16, 'b');
        // A list stored by an earlier test would otherwise mask words here.
        engine::data::Preferences::Instance().Delete("CENSORSHIP");
    }

    static std::string Encrypted(const std::vector<std::string>& words)
    {
        Json list = Json::Array();
        for (const std::string& word : words)
            list.Add(Json::Object({{"word", word}}));
        return CensorshipEngine::EncryptString(Json::Object({{"words", list}}).Write());
    }
    void Deliver(const std::string& line) { Serve(Json::Object({{"line", line}}).Write()); }
    bool AwaitMasking(const std::string& text)
    {
        // The list arrives some time after the engine is created, so this runs until the masking
        // changes the text. It can only succeed with a text that contains a listed word.
        return RunUntil([&] { return CensorshipEngine::Masked(text) != text; });
    }
};

}

TEST_F(Censorship, MasksListedWordsAsPlainTextInAnyCase)
{
    const CensorshipEngine engine;
    // The spaces around " old " limit it to a whole word: "golden" stays, and "oldé" too, because
    // é is a letter, while digits and symbols end the word. Entries without spaces match inside
    // words, and "a.c" and "(" are taken literally. "abc" and "BCD" overlap in "abcd", so all four
    // letters are masked.
    Deliver(Encrypted({"abc", "", "a.c", "(", "BCD", "жук", "żółw", " old ", " 88 ", " a-b "}));
    ASSERT_TRUE(AwaitMasking("abc"));

    const std::pair<std::string, std::string> cases[] = {
        {"xABCx", "x###x"},
        {"Maren", "Maren"},
        {"axc", "axc"},
        {"a.c(", "####"},
        {"abcd", "####"},
        {"ЖУКé", "###é"},
        {"abc abc!", "### ###!"},
        {"old", "###"},
        {"old99", "###99"},
        {"old♥ “old”", "###♥ “###”"},
        {"🥳old🇩🇪", "🥳###🇩🇪"},
        {"ŻÓŁW", "####"},
        {"oldé", "oldé"},
        {"rex 88", "rex ##"},
        {"a-b", "###"},
        {"an old fell", "an ### fell"},
        {"golden", "golden"},
        {"Old, old!", "###, ###!"},
        {"a\u200Bbc", "#\u200B##"}, // with a letter that nobody sees
    };
    for (const auto& [value, masked] : cases) {
        std::string text;
        // The flag only chooses whether the text comes back masked or unchanged; the result is the
        // same.
        EXPECT_EQ(CensorshipEngine::FindBadWord(true, value, text), value != masked) << value;
        EXPECT_EQ(text, masked);
        EXPECT_EQ(CensorshipEngine::FindBadWord(false, value, text), value != masked) << value;
        EXPECT_EQ(text, value);
    }
}

TEST_F(Censorship, TheStoredCopyServesUntilAReadableListArrives)
{
    auto& preferences = engine::data::Preferences::Instance();
    preferences.Set("CENSORSHIP", Encrypted({"old"}));
    const CensorshipEngine first;
    EXPECT_EQ(CensorshipEngine::Masked("old new"), "### new");

    // An unreadable list must leave the working one in place.
    Deliver("not a list");
    const CensorshipEngine second;
    EXPECT_EQ(CensorshipEngine::Masked("old new"), "### new");
    Deliver(Encrypted({"new"}));
    ASSERT_TRUE(AwaitMasking("new"));
    EXPECT_EQ(CensorshipEngine::Masked("old new"), "old ###");
    // Can be compared because encrypting the same list twice gives the same text.
    EXPECT_EQ(preferences.Text("CENSORSHIP"), Encrypted({"new"}));
}
