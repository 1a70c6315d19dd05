// What the mine's screen shows, and that no interruption locks it.
#include "scenarios/picker/PickerScenario.h"
#include "support/ChangeReply.h"

#include "common/popups/PopupManager.h"
#include "server/net/MakeZip.h"

namespace {

using common::PopupManager;

// A sound or a sprite that the skin lacks is skipped without a word.
TEST_F(Picker, TheSkinIsComplete)
{
    // The checks are EXPECT, not ASSERT, so one run names all the sounds and tub types that the
    // skin lacks.
    Start();
    Open();
    const auto skin = Mine().BaseFeature()->skin;
    for (const char* sound :
         {"break vase", "minijackpot entrance", "minijackpot gem fly", "minijackpot gem hit",
          "minijackpot completion goods presentation", "minijackpot completion fall",
          "tier prize collection screen", "plan prize glass break", "plan prize confetti", "plan prize win",
          "snake found vase", "snake collection screen", "nothing found vase", "out of hammers",
          "intermission enter", "intermission exit"})
        EXPECT_TRUE(skin->sounds.contains(sound)) << sound;
    EXPECT_NE(Mine().GetMiniJackPotPrefab(), nullptr);
    // Two null sprites would be equal, so this fails as well if neither sprite is found.
    EXPECT_NE(Mine().GetBoxSprite(0), Mine().GetBoxSprite(1));
    for (const auto& miniJackpot : Shown().miniJackpots) {
        EXPECT_NE(Mine().GetItemSprite(miniJackpot.type), nullptr) << miniJackpot.type;
        EXPECT_NE(Mine().GetEmptyItemSprite(miniJackpot.type), nullptr) << miniJackpot.type;
    }
}

// The faults are set before Start, so that no download of the bundle can get through earlier. The
// 404 would be logged as an error, hence the IgnoreErrors in front of it.
TEST_F(Picker, TheMineOpensWithoutItsSkin)
{
    m_game.IgnoreErrors("slate-mine.bundle");
    m_server.Inject({.where = "/content/Picker/slate-mine.bundle", .times = 100, .status = 404});
    Start();
    Open();
    // Proves that the rest of the test really runs without a skin. Otherwise a bundle that had
    // loaded after all would let it pass for nothing.
    EXPECT_FALSE(Mine().BaseFeature()->skin);
    Hide({amber, coins});
    Save("plain");
    Break(0);
    Break(1);
    ExpectStateOfServer();
}

TEST_F(Picker, TheMineOpensWithASkinThatLacksPartsOfATub)
{
    // A valid archive whose tub is an empty object. The prefab is therefore found, as the check
    // below confirms, but has none of the children that a gem would look for.
    const std::string skin = MakeZip({{"MiniJackpotView.xml", R"(<object name="MiniJackpotView"/>)"}});
    m_server.Inject({.where = "/content/Picker/slate-mine.bundle", .times = 100, .reply = skin});
    Start();
    Open();
    EXPECT_TRUE(Mine().GetMiniJackPotPrefab());
    Hide({amber});
    Break(0);
    ExpectStateOfServer();
}

TEST_F(Picker, ABoardMayHaveManyBoxesAndTubs)
{
    Start();
    // Edits the answer on its way to the client: 40 boxes, and two copies of the first tub under
    // the types 33 and 34. The server's own record stays as it was, so this test doesn't compare
    // the two at its end.
    const auto enlarge = ChangeReply([](Json& progress) {
        Json tubs = progress["mJs"];
        for (const int type : {33, 34})
            tubs.Add(Json(tubs[size_t(0)]).Set("typ", type));
        progress.Set("bSe", std::vector<int>(40, 2)).Set("mJs", tubs);
    });
    m_server.Inject({.where = "/services/picker/getUserPlanProgress", .change = enlarge});
    Open();
    Save("many");
    // Boxes count from 0, so this is the last of the 40. It must be within reach of a click, not
    // merely drawn.
    EXPECT_TRUE(m_game.CanClick("Box39"));
}

TEST_F(Picker, OneBoxBreaksAtATime)
{
    Start();
    Open();
    Hide({coins, coins});
    m_game.DoubleClick("Box0"); // The second click only makes it faster.
    WaitForEnd();
    // The player began with 8. Two clicks on the same box have cost one hammer, not two.
    EXPECT_EQ(HammersOfServer(), 7);
    m_game.Click("Box1"); // while the coins of the first one still fly
    WaitForEnd();
    m_game.Screenshot("two-finds");
    EXPECT_EQ(HammersOfServer(), 6);
    ExpectStateOfServer();
}

TEST_F(Picker, ACupMarksTheButtonWhenThePlayerHasLeftBeforeItIsFound)
{
    LeaveBeforeItIsFound(cup);
    m_game.Wait("Footer/Picker/Prize", 3);
}

TEST_F(Picker, HammersAreCountedWhenThePlayerHasLeftBeforeTheyAreFound)
{
    LeaveBeforeItIsFound(hammers);
    m_game.Click("GoodsReceivedPopup/OK");
    ExpectStateOfServer();
}

TEST_F(Picker, SeveralGemsFillSeveralSockets)
{
    Start();
    Open();
    // The finds come in the order of the blows, not by the number of the box. Box6 is the first to
    // be struck here, and with the factor 2 its blow brings both gems.
    Hide({peridot, peridot});
    m_game.Click("Counter/Factor");
    m_game.Wait("Banner/Ribbon/Text", "×2*");
    m_game.Click("Box6");
    Save("flight", 1);
    WaitForEnd();
    EXPECT_EQ(m_game.Count("MiniJackpot1/Gem"), 2);
    ExpectStateOfServer();
}

TEST_F(Picker, TheBucketRisesWithEachTier)
{
    Start();
    // Joins the four numbers beside the shaft, each after a space, so that one comparison checks
    // them together.
    const auto shaft = [this] {
        std::string tiers;
        for (const char* point : {"Bottom", "Middle", "Top", "Final"})
            tiers += " " + m_game.Text(std::string("Shaft/") + point + "/Number");
        return tiers;
    };
    Open();
    EXPECT_EQ(shaft(), " 1 2 3 10");
    // The first cup leads to board 2, which the numbers 1 2 3 already show, so the bucket moves
    // but they stay. The second leads to board 3, and they shift to 2 3 4. tiers[1] is the first
    // digit, after the space, and names the pictures rise1 and rise2.
    for (const char* tiers : {" 1 2 3 10", " 2 3 4 10"}) {
        Hide({cup});
        Break(0);
        m_game.Click("TierCollection/CollectButton");
        WaitForEnd();
        Save(std::string("rise") + tiers[1], 1.3);
        m_game.Run(3);
        EXPECT_EQ(shaft(), tiers);
        Cheat("setPickersBalance", "quy", 8);
    }
}

// Whatever the player sees at the moment, another popup covers it, or the screen closes under his hands.
TEST_F(Picker, AnInterruptionLocksNothing)
{
    Start();
    const auto interrupt = [this](bool closes) {
        if (closes) {
            // Leaves through the screen's own method, since the close button may be locked at this
            // moment.
            Mine().ExitFeature();
            m_game.WaitGone("PickerLounge");
            m_game.Run(1);
            if (m_game.IsVisible("GoodsReceivedPopup")) // The box was opened after its screen had closed.
                m_game.Click("GoodsReceivedPopup/OK");
            Open();
        } else {
            PopupManager::Instance()->ShowMessagePopup("Hello", PopupManager::AddMode::ShowAndKeep);
            m_game.Run(1);
            m_game.Click("MessagePopup/OK");
            m_game.Wait("PickerLounge");
        }
        m_game.WaitUntil([] { return Mine().IsInteractable(); }, "the end of the lock");
    };
    Open();
    // Six finds, four moments and two kinds of interruption make 48 rounds in one running game.
    // The cheats below reset the board, the gems and the hammers, so that no round depends on the
    // one before.
    for (const char* content : {coins, hammers, amber, nothing, cup, adder})
        for (const double moment : {0.1, 0.6, 1.6, 3.6})
            for (const bool closes : {false, true}) {
                SCOPED_TRACE(cardGames::Format("{0} at {1}, closed {2}", content, moment, closes));
                Cheat("setTier", "tOId", 1);
                Cheat("setMiniJackpotItems", "mjTe", 30);
                Cheat("setPickersBalance", "quy", 4);
                m_game.Run(2);
                Hide({content});
                m_game.Click("Box2");
                m_game.Run(moment);
                interrupt(closes);
                // This compares pointers, which works because the list above holds the same
                // constant. A cup has a second presentation, that of its prize, so it is
                // interrupted twice.
                if (content == cup) {
                    m_game.Click("TierCollection/CollectButton");
                    m_game.Run(moment);
                    interrupt(closes);
                } else if (m_game.CanClick("Disqualified/CollectButton")) {
                    m_game.Click("Disqualified/CollectButton");
                    m_game.WaitGone("PickerLounge");
                    Open();
                }
                ExpectStateOfServer();
                EXPECT_TRUE(m_game.CanClick("PickerLounge/CloseButton"));
                // The rounds share one game, so a lock in one would spoil those after it. Stopping
                // here leaves the trace of the round that failed first.
                if (HasFailure())
                    return;
            }
}

}
