// Bingo, from the lobby's shelf to the grand prize.
#include "support/Scenario.h"

#include "rummy/bingo/BingoService.h"

namespace {

using namespace std::chrono_literals;

class Bingo : public Scenario {
protected:
    void Start(bool isGuided = true)
    {
        StartInLobby({.level = 18, .isTester = true, .features = {"bingo"}});
        game.Wait("Buttons/Bingo");
        if (isGuided)
            Change([](engine::data::Json& record) { record.Set("isGuided", true); });
    }
    void Change(const std::function<void(engine::data::Json& record)>& change)
    {
        server.Change(app::Driver::PlayerId,
                      [&](server::Player& account) { change(account.records["bingo"]); });
    }
    void Open()
    {
        game.Click("Buttons/Bingo");
        game.Wait("BingoPopup/Cards/Card");
    }
    void Save(const std::string& name, double seconds = 1)
    {
        game.Run(seconds);
        game.Screenshot(name);
    }
};

TEST_F(Bingo, Look)
{
    Start(false);
    Save("lobby");
    Open();
    Save("guide");
    game.Click("FirstGuide/Panel/Paper/Collect");
    Save("screen", 3);
}

}
