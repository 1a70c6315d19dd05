/*
 * Drives the picker through clicks while the test rewrites the server's record, then compares the
 * client's model with that record. Start comes first, then Open; contents must be in the record
 * before the click that breaks a box. Helpers that click a box through Break return only once the
 * mine takes input again.
 */
#pragma once

#include "support/LeaveOut.h"
#include "support/MatchScenario.h"

#include "rummy/picker/RummyPickerController.h"
#include "server/Files.h"

// The fixture of the scenarios in the mine. It decides what the boxes hold:
//
//     Start();
//     Open();
//     Hide({amber, cup}); // in the next two boxes, whichever they are
//     Break(3);
class Picker : public MatchScenario {
protected:
    using Json = engine::data::Json;

    // What a box can hold.
    static constexpr const char* coins = R"({"gTe": "C", "quy": 700})";
    static constexpr const char* hammers = R"({"gTe": "PR", "quy": 3})";
    static constexpr const char* amber = R"({"gTe": "BF", "id": 30, "quy": 1})";
    static constexpr const char* peridot = R"({"gTe": "BF", "id": 31, "quy": 1})";
    static constexpr const char* cup = R"({"gTe": "BF", "id": 35, "quy": 1})";
    static constexpr const char* adder = R"({"gTe": "BF", "id": 36, "quy": 1})";
    static constexpr const char* nothing = R"({"gTe": "BF", "id": 37, "quy": 1})";

    // The setup is a copy, so the changes below don't reach the caller. A features list of the
    // caller's own replaces the default and has to name the picker itself.
    void Start(app::Setup setup = {.level = 15, .gems = 100}, bool isGuided = true)
    {
        // Set before the lobby starts, so that the policy already holds for the requests of the
        // start.
        m_server.SetFaultPolicy(LeaveOutDefaults);
        if (setup.features.empty())
            setup.features = {"picker"};
        setup.isTester = true;
        StartInLobby(setup);
        m_game.Wait("Footer/Picker");
        Mine().SetFtueValue(isGuided);
        m_game.Run(1);
    }
    void Open()
    {
        m_game.Click("Footer/Picker");
        m_game.Wait("PickerLounge");
        m_game.Run(3);
    }
    static double SecondsLeft()
    {
        return double(rummy::RummyPickerController::Instance()->RemainingSeconds());
    }
    void OpenBeforeTheEnd()
    {
        // Leaves 600 seconds on the clock: with 7200 left it skips 6600. More than 600 must be
        // left, or the skip would not be positive.
        m_game.Skip(SecondsLeft() - 600);
        m_game.Click("MessagePopup/OK"); // ends the pause in the lobby
        WaitForLobby();
        Open();
    }
    static features::picker::TollgrovePickerController& Mine()
    {
        return rummy::RummyPickerController::Instance()->Mine();
    }
    // Dereferences the model unchecked, so call it only once the mine has one.
    static features::picker::PickerModel& Shown() { return *Mine().Model(); }

    Json Record() { return Account().records["picker"]; }
    void Change(const std::function<void(Json& record)>& change) { ChangeRecord("picker", change); }
    // Decides what the next boxes hold. Coins are in the others.
    void Hide(const std::vector<const char*>& contents)
    {
        // Replaces the whole list, so a second call forgets the first. With five boxes,
        // Hide({amber, cup}) gives amber, cup and three coins; a list longer than the boxes is not
        // cut.
        Json list = Json::Array();
        for (const char* content : contents)
            list.Add(Json::Parse(content));
        while (list.Count() < Record()["boxes"].Count())
            list.Add(Json::Parse(coins));
        Change([&](Json& record) { record.Set("contents", list); });
    }
    void Cheat(const char* command, const char* member, int value)
    {
        Mine().Cheat(command, Json::Object({{member, value}}));
        m_game.Run(2);
    }
    void WaitForEnd()
    {
        m_game.WaitUntil([] { return Mine().IsInteractable(); }, "the end of what the box has brought");
        m_game.Run(0.1);
    }
    void Break(int box)
    {
        m_game.Click(cardGames::Format("Box{0}", box));
        WaitForEnd();
    }
    // Breaks a box and leaves the mine while the server still thinks.
    void LeaveBeforeItIsFound(const char* content)
    {
        Start();
        Open();
        Hide({content});
        // The answer takes 4 seconds and the game runs for 3, so Back is pressed before it
        // arrives. Break would not do here, as it waits for the end.
        m_server.Inject({.where = "/services/picker/openBox", .delay = std::chrono::seconds(4)});
        m_game.Click("Box1");
        m_game.Run(3);
        m_game.Key(Key::Back);
        m_game.WaitGone("PickerLounge");
    }
    void SpendTheLastHammer()
    {
        // The box holds no PR, so it can't refill the balance of 1. Box0 must still be whole.
        Hide({nothing});
        Cheat("setPickersBalance", "quy", 1);
        Break(0);
    }
    int64_t HammersOfServer() { return Owned("PR"); }
    void ExpectStateOfServer()
    {
        m_game.Run(3); // until all deliveries have landed
        ExpectBalancesOfServer();
        EXPECT_EQ(Shown().pickersAmount, HammersOfServer());
        EXPECT_EQ(Shown().CurrentPicksAmount(), HammersOfServer());
        // Read after the run above, so that it includes the late deliveries.
        const Json record = Record();
        EXPECT_EQ(Shown().currentTier, record["tier"].Int());
        EXPECT_EQ(Shown().tierState, record["state"].Text());
        EXPECT_EQ(Shown().planState, record["grand"].Text());
        // Compared as written text, so the order and number of the boxes count too.
        EXPECT_EQ(Json(Shown().boxesState).Write(), record["boxes"].Write());
        for (size_t i = 0; i < Shown().miniJackpots.size(); ++i)
            EXPECT_EQ(Shown().miniJackpots[i].currentItems, record["gems"][i].Int());
    }

    const Json m_data = server::ReadData("picker.json");
};
