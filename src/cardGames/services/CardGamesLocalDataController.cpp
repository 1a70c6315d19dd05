/*
 * Reads the bots' names and avatars from an asset on the first frame and hands out random ones.
 * Before that frame the list is empty, and so is each draw.
 */
#include "cardGames/services/CardGamesLocalDataController.h"

#include "common/base/Log.h"

#include "engine/content/Assets.h"
#include "engine/data/Collections.h"
#include "engine/data/Random.h"
#include "engine/scene/Members.h"
#include "engine/text/Utf16.h"

namespace cardGames {

using GenderType = MAvatarTypes::GenderType;

REGISTER_COMPONENT(CardGamesLocalDataController, m_avatarBotsJson)

void CardGamesLocalDataController::OnFirstFrame()
{
    Log("Reading the bots' avatars");
    for (const Json& bot : Json::TryParse(engine::content::ReadAsset(m_avatarBotsJson).value_or(""))) {
        const Json& avatar = bot["avr"];
        m_botsList.push_back({std::string(engine::text::CutToUtf16(avatar["n"].Text(), 12)),
                              GenderType(avatar["g"].Int()), avatar["fID"].Text()});
    }
}

std::vector<BotListItem> CardGamesLocalDataController::FetchRandomBots(int count)
{
    std::vector<BotListItem> bots;
    // Drawn bots leave the list, so one call can't draw an entry twice. With 5 entries, a count of
    // 8 returns 5.
    while (int(bots.size()) < count && !m_botsList.empty())
        bots.push_back(
            engine::data::Pop(m_botsList, engine::data::Random::Shared().Next(int(m_botsList.size()))));
    // They go back at the end, which keeps the length of the list but changes its order.
    m_botsList.insert(m_botsList.end(), bots.begin(), bots.end());
    return bots;
}

}
