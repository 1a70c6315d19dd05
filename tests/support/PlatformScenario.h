#pragma once

#include "support/Scenario.h"

#include "cardGames/models/ModelManager.h"
#include "engine/data/Files.h"
#include "engine/device/Reports.h"
#include "engine/device/StandIn.h"
#include "foundation/Wording.h"

#include <sstream>

// The fixture of the scenarios that involve the external services.
class Platform : public Scenario {
protected:
    using Condition = engine::device::StandIn::Condition;
    using Json = engine::data::Json;
    using Texts = std::vector<std::string>;

    // The texts under `key` in what the service's stand-in has reported so far.
    static Texts Reported(std::string_view service, std::string_view key = "event")
    {
        Texts values;
        std::istringstream file(engine::data::ReadFile(engine::device::reportFile).value_or(""));
        for (std::string line; std::getline(file, line);)
            if (const Json report = Json::Parse(line); report["service"].Text() == service && report.Has(key))
                values.push_back(report[key].IsText() ? report[key].Text() : report[key].Write());
        return values;
    }

    template <class Service>
    static void SetCondition(Condition condition)
    {
        dynamic_cast<engine::device::StandIn&>(*Service::Instance()).condition = condition;
    }

    // The bodies of the requests to that path since the last call.
    std::vector<Json> Sent(std::string_view path)
    {
        std::vector<Json> bodies;
        for (const auto& request : m_server.TakeReceived())
            if (request.path == path && !request.isRetry)
                bodies.push_back(request.body);
        return bodies;
    }

    // The server, the model and the coin box agree.
    void ExpectCoins(int64_t coins)
    {
        m_game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(coins));
        EXPECT_EQ(Account().coins, coins);
        EXPECT_EQ(cardGames::ModelManager::Instance()->user->GetCoins(), coins);
    }

    void CollectBonus()
    {
        m_game.Click("GeneralBonusPopup/Collect");
        m_game.WaitGone("GeneralBonusPopup");
    }
};
