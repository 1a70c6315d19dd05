/*
 * Checks the numbers in the lobby that move: the coin box, which counts towards the player's
 * balance, and the level bar, which fills with the experience of a match. The player exists from
 * the start but counts as signed in only after SetUser. Tests change the player, let the world run
 * for a set time and read the labels, so the durations in them are part of what is checked. A
 * BalanceHold keeps coins out of the coin box for as long as some copy of it lives.
 */
#include "engine/ui/UiTest.h"
#include "support/TestModels.h"

#include "cardGames/lobby/BalanceCoinTextbox.h"
#include "cardGames/lobby/ProgressView.h"
#include "engine/data/Format.h"
#include "engine/sound/AudioSource.h"
#include "foundation/BalanceHold.h"

using namespace engine;
using cardGames::BalanceCoinTextbox;
using cardGames::ProgressView;
using cardGames::User;
using data::Format;
using foundation::BalanceHold;

namespace balancesTest {

class BalancesTest : public UiTest {
protected:
    BalancesTest()
    {
        auto avatar = std::make_shared<common::MAvatarModel>();
        // The tag in the name is there for the level test, which checks that names are not read as
        // markup.
        avatar->nickName = "<b>Al";
        m_player->SetMAvatar(avatar);
    }

    static std::string Text(const Ref<SceneObject>& view, std::string_view path)
    {
        return view->Find(path)->Get<ui::RichLabel>()->Text();
    }

    Ref<testModels::Models> m_models = SceneObject::Make("Models")->Add<testModels::Models>();
    std::shared_ptr<User> m_player = std::make_shared<testModels::Player>();
};

class CoinsTest : public BalancesTest {
protected:
    // Runs for a time, and returns the numbers that were seen.
    std::string Watch(double seconds)
    {
        std::string seen = Text(m_box, "CoinsText");
        std::string last = seen;
        for (double time = 0; time < seconds; time += Clock::step) {
            m_world.Step();
            // Only a changed text is added, so the result lists each number once for every time it
            // appeared.
            if (const std::string text = Text(m_box, "CoinsText"); text != last)
                seen += " " + (last = text);
        }
        return seen;
    }

    Ref<SceneObject> m_box = Template::Make("lobby/CoinBox");
    Ref<BalanceCoinTextbox> m_coins = m_box->Find("CoinsText")->Get<BalanceCoinTextbox>();
};

TEST_F(CoinsTest, CountToWhatThePlayerHas)
{
    EXPECT_EQ(Watch(0.1), "0") << "no player has signed in";
    m_player->SetCoins(1000);
    m_models->SetUser(m_player);
    // Puts 1,000 on display at once, so that the count below starts there and not at 0.
    m_coins->ShowBalance();
    m_player->SetCoins(1120);
    // The difference of 120 is covered in twelve steps of 10.
    EXPECT_EQ(Watch(1), "1,000 1,010 1,020 1,030 1,040 1,050 1,060 1,070 1,080 1,090 1,100 1,110 1,120");

    m_player->SetCoins(0);
    m_world.Run(0.1);
    EXPECT_GT(m_coins->Amount(), 0);
    // A hidden box cannot go on counting, so when it is shown again it must have the final amount
    // at once.
    m_box->SetActive(false);
    m_box->SetActive(true);
    EXPECT_EQ(m_coins->Amount(), 0) << "hidden while it counted";
}

TEST_F(CoinsTest, DoNotShowWhatStillHasToFly)
{
    m_player->SetCoins(5'000'000'000);
    m_models->SetUser(m_player);
    m_world.Step();
    m_player->AddCoins(3'000'000'000);
    BalanceHold prize(3'000'000'000, 7);
    // The player has 8,000,000,000 by now, but the 3,000,000,000 in the hold are taken off, and
    // the text must not move even for a moment.
    EXPECT_EQ(Watch(1), "5,000,000,000");

    prize.Split(1'000'000'000);
    BalanceHold other = prize;
    // After the split 2,000,000,000 are still held, now by the copy alone. The box therefore shows
    // 8,000,000,005 - 2,000,000,000 = 6,000,000,005, and the rest follows when the copy is
    // emptied.
    prize = {};
    m_player->AddCoins(5); // bought in between
    m_world.Run(1);
    EXPECT_EQ(m_coins->Amount(), 6'000'000'005);
    other = {};
    m_world.Run(1);
    EXPECT_EQ(m_coins->Amount(), 8'000'000'005);

    // A negative hold hides a loss: 7,999,999,505 + 500 stays at 8,000,000,005.
    const BalanceHold loss(-500);
    m_player->AddCoins(-500);
    EXPECT_EQ(Watch(1), "8,000,000,005");
    // Holds more than the player has, and the display stops at 0 instead of going negative.
    const BalanceHold tooMuch(INT64_C(20'000'000'000));
    m_world.Run(1);
    EXPECT_EQ(m_coins->Amount(), 0);
}

class LevelTest : public BalancesTest {
protected:
    LevelTest()
    {
        m_models->SetUser(m_player);
        // The test of the filling bar looks for an AudioSource that plays, so the sounds must be
        // on the scene.
        Template::Make("services/Sounds");
    }

    // What is filled, in hundredths.
    int Share() const
    {
        const auto fill = m_bar->Find("Track/Way/Fill");
        // The fill slides in from the left: shifted by its full width to the left it counts as 0,
        // and at position 0 as 100.
        return int(std::lround(100 + fill->LocalPosition().x / fill->Width() * 100));
    }
    std::string Shown() const
    {
        return Format("{0} {1} {2}", Text(m_bar, "Level"), Text(m_bar, "Track/Percent"), Share());
    }
    void BeforeTheMatch(int level, int64_t xp, int64_t threshold)
    {
        // The stored order is experience, threshold, level, unlike the parameters.
        m_models->lastProgress = {xp, threshold, level};
    }

    Ref<SceneObject> m_bar = Template::Make("lobby/LevelBar");
    Ref<ProgressView> m_view = m_bar->Get<ProgressView>();
};

TEST_F(LevelTest, ShowsLevelAndExperience)
{
    struct Row {
        int64_t xp, threshold, level;
        std::string shown;
    };
    // The text is cut, not rounded, so 3999 of 4000 is 99.9% and never looks complete, while the
    // bar itself rounds to 100. Level 0 leaves both texts empty, and a threshold of 0 gives 0%
    // instead of a division by zero.
    for (const auto& [xp, threshold, level, shown] : std::vector<Row>{
             {1234, 2000, 21, "Level 21 61.7% 62"},
             {3999, 4000, 21, "Level 21 99.9% 100"},
             {0, 0, 0, "  0"},
             {5, 0, 1, "Level 1 0% 0"},
             {0, 100, 1, "Level 1 0% 0"},
         }) {
        m_view->ShowInitialData(xp, threshold, level);
        EXPECT_EQ(Shown(), shown);
    }
    EXPECT_EQ(m_bar->Find("Name")->Get<ui::RichLabel>()->TextLayout().Lines().size(), 1);
    EXPECT_NE(Text(m_bar, "Name"), "<b>Al") << "names obey no tags";
}

TEST_F(LevelTest, FillsWithWhatTheMatchHasBrought)
{
    m_player->SetLevel(5, 2000, 500, false);
    m_view->ShowInitialData();
    // The animation starts from these values: 500 of 2000 is 25%, and with 1500 it ends at 75%.
    // Half the way, 50%, is due after 0.5 seconds.
    BeforeTheMatch(5, 500, 2000);
    m_player->SetXPInLevel(1500, false);
    std::string done;
    m_view->StartProgressAnimation(false, [&](bool levelledUp) { done = levelledUp ? "up" : "same"; });
    EXPECT_TRUE(FindFirst<sound::AudioSource>()->IsPlaying());
    m_world.Run(0.5);
    EXPECT_NEAR(Share(), 50, 1);
    m_world.Run(0.55);
    EXPECT_EQ(Shown(), "Level 5 75% 75");
    // The bar is full in time, but the callback comes later, between 1.85 and 2.1 seconds after
    // the start.
    m_world.Run(0.8);
    EXPECT_EQ(done, "");
    m_world.Run(0.25);
    EXPECT_EQ(done, "same");
}

TEST_F(LevelTest, FillsOverALevel)
{
    m_player->SetLevel(6, 3000, 300, false);
    // The bar first runs from 75% to the end of level 5, then starts again at level 6 and stops at
    // 300 / 3000 = 10%.
    BeforeTheMatch(5, 1500, 2000);
    m_view->ShowInitialData(1500, 2000, 5);
    std::string done;
    m_view->StartProgressAnimation(false, [&](bool levelledUp) { done = levelledUp ? "up" : "same"; });
    m_world.Run(0.45);
    EXPECT_NEAR(Share(), 97, 2);
    m_world.Run(0.4);
    EXPECT_EQ(Shown(), "Level 6 10% 10");
    m_world.Run(1.5);
    // The callback is due between 2.35 and 2.65 seconds, later than without a new level.
    EXPECT_EQ(done, "");
    m_world.Run(0.3);
    EXPECT_EQ(done, "up");

    // When it is cut short it shows the end and makes no call; a full bar does not add a level.
    done.clear();
    BeforeTheMatch(6, 300, 3000);
    // The experience equals the threshold while the level stays 6, so the text stops at 99.9% and
    // the callback reports "same".
    m_player->SetXPInLevel(3000, false);
    m_view->StartProgressAnimation(false, [&](bool levelledUp) { done = levelledUp ? "up" : "same"; });
    m_world.Run(0.2);
    m_view->StopRoutineAndShowEnd();
    EXPECT_EQ(Shown(), "Level 6 99.9% 100");
    m_world.Run(5);
    EXPECT_EQ(done, "");
    m_view->StartProgressAnimation(false, [&](bool levelledUp) { done = levelledUp ? "up" : "same"; });
    m_world.Run(3);
    EXPECT_EQ(done, "same");

    m_view->StartProgressAnimation();
    m_view->ShowInitialData(600, 3000, 6);
    m_world.Run(1);
    EXPECT_EQ(Shown(), "Level 6 20% 20") << "what is shown by hand stays";

    // Closing the overlay shows the new level with an empty bar first, which then fills to 1000 /
    // 4000 = 25%.
    m_player->SetLevel(7, 4000, 1000, false);
    m_view->LevelUpOverlayClosed();
    EXPECT_EQ(Shown(), "Level 7 0% 0");
    m_world.Run(1);
    EXPECT_EQ(Shown(), "Level 7 25% 25");
}

}
