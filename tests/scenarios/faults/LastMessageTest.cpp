// The message that ends a match has one value that can't be read. The lobby still shows what the player has.
#include "scenarios/faults/PatientPlayer.h"
#include "server/World.h"
#include "server/match/MatchMessages.h"
#include "server/net/Message.h"

#include "engine/data/Crypto.h"
#include "engine/data/Gzip.h"
#include "foundation/Wording.h"
#include "rummy/match/GameController.h"

using engine::data::Json;
namespace wording = foundation::wording;

namespace {

// Notes the path of each value, in which the items of a list share one name, and replaces those at one path.
struct Spoiler {
    std::string chosen;
    Json unreadable;
    std::set<std::string> paths{};

    Json Spoil(const Json& json, const std::string& path = "")
    {
        paths.insert(path);
        // What lies beneath the chosen path stays unseen in this match and has to be found in
        // another.
        if (path == chosen)
            return unreadable;
        if (path == "/ims") // Offers have no balances.
            return json;
        Json spoilt = json;
        for (const auto& [key, value] : json.Members())
            spoilt.Set(key, Spoil(value, path + "/" + key));
        if (!json.IsArray())
            return spoilt;
        spoilt = Json::Array();
        for (const Json& item : json)
            spoilt.Add(Spoil(item, path + "/*"));
        return spoilt;
    }
};

// Unpacks base64, then gzip, then JSON, and packs the result again, so that the chosen value is
// wrong and not its wrapping. value() throws if the text is no base64.
std::string Spoilt(const std::string& packed, Spoiler& spoiler)
{
    const Json data = Json::Parse(engine::data::Gunzip(engine::data::FromBase64(packed).value()));
    return server::messages::Packed(spoiler.Spoil(data));
}

}

TEST(Faults, OfEachLastMessage)
{
    constexpr int oneRound = 310;
    TestDriver game("Faults/LastMessage");
    PlaceServers(game, uint64_t(LengthOfRun("STRESS_SEED", 1)));
    game.IgnoreErrors(""); // the client may complain as it likes
    PatientPlayer player(game);
    game.Start(
        {.level = 20, .coins = 500'000, .isTester = true, .features = {"all"}, .campaigns = {"everyday"}});
    player.ReachLobby();
    // open holds the paths still to try and grows with those that a match reveals. done is needed
    // because tried paths are noted again in later matches; without it they would come back.
    std::set<std::string> open{"/lUp", "/cBe", ""}, done;
    const int most = LengthOfRun("STRESS_RUNS", 12);
    for (int match = 0; match < most && !open.empty(); ++match) {
        // The value changes with the match: "ZZ", {}, null and [] for matches 0 to 3, then "ZZ"
        // again. Thus a path is tried with one of the four, not with all.
        const Json values[] = {Json("ZZ"), Json::Object(), Json(nullptr), Json::Array()};
        Spoiler spoiler{*open.begin(), values[size_t(match) % std::size(values)]};
        SCOPED_TRACE(spoiler.chosen + " " + spoiler.unreadable.Write());
        game.Server().Access([](server::World& world) { // The match brings a level.
            server::Player& account = *world.players.Find(app::Driver::playerId);
            account.xp = world.wallet.ExperienceOfLevel(account.level) - 1;
        });
        player.SitDown(oneRound);
        game.Run(5);
        // Packed fields are known by H4sI, with which gzip data in base64 begins; other fields
        // stay as they are. The change refers to this turn's spoiler, so ClearFaults has to come
        // before the turn ends.
        game.Server().Inject({.where = ">C5", .change = [&](const std::string& honest) {
                                  auto message = server::Message::Read(honest).value();
                                  for (server::Message::Field& field : message.fields)
                                      if (field.text.starts_with("H4sI"))
                                          field.text = Spoilt(field.text, spoiler);
                                  return message.Write();
                              }});
        rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 30);
        game.Run(3);
        player.ReachLobby();
        game.Run(3); // A new sign-in may follow.
        player.ReachLobby();

        // Read from the server after the match, so the header is compared with what was booked and
        // not with the spoilt message.
        const server::Player account = game.Server().Account(app::Driver::playerId);
        game.Wait("Header/Level/Badge", std::to_string(account.level), 1);
        game.Wait("Header/CoinBox/CoinsText", wording::Amount(account.coins), 1);
        game.Wait("Header/GemBox/CoinsText", wording::Amount(account.gems), 1);
        done.insert(spoiler.chosen);
        open.insert(spoiler.paths.begin(), spoiler.paths.end());
        for (const std::string& path : done)
            open.erase(path);
        game.Server().ClearFaults();
    }
    game.TakeProblems();
}
