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
    Start();
    server.Grant(app::Driver::PlayerId,
                 engine::data::Json::Parse(R"([{"gTe":"BI","quy":90},{"gTe":"BB","id":1,"quy":2},
        {"gTe":"BB","id":2,"quy":2},{"gTe":"BB","id":3,"quy":2}])"));
    Open();
    Save("screen");
    for (int i = 0; i < 7; ++i) {
        Save("explanation-" + std::to_string(i), 0.5);
        if (!game.IsVisible("Explanations/Panel"))
            break;
        game.Click("Explanations/Panel/Paper/Understood");
        game.Click("DrawMany");
        for (int shot = 0; shot < 12; ++shot)
            Save("draw-" + std::to_string(i) + "-" + std::to_string(shot), 0.5);
        game.WaitUntil([&] { return rummy::BingoService::Instance()->Controller()->isInteractable(); },
                       "the end", 60);
    }
}

}
