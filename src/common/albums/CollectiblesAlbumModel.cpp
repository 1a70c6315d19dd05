#include "common/albums/CollectiblesAlbumModel.h"

#include "common/base/InvokingUtils.h"

namespace common {

void CollectiblesPackModel::SetPackExpiration(int32_t seconds)
{
    packExpiration = seconds;
    packExpirationDateTime = DateTime::LocalNow() + TimeSpan::FromSeconds(seconds);
}

bool CollectiblesPackModel::IsExpired() const
{
    return isJoker && packExpirationDateTime <= DateTime::LocalNow();
}

void CollectiblesAlbumModel::SetPacks(std::vector<CollectiblesPackModel> list)
{
    packs = std::move(list);
    CountPacks();
}

void CollectiblesAlbumModel::SetNumberOfPacks(int32_t count)
{
    numberOfPacks = count;
    onPacksAmountChanged(count);
}

void CollectiblesAlbumModel::CountPacks()
{
    int32_t count = 0;
    std::optional<DateTime> nextExpiration;
    for (const auto& pack : packs) {
        if (pack.IsExpired())
            continue;
        ++count;
        if (pack.isJoker)
            nextExpiration =
                std::min(nextExpiration.value_or(pack.packExpirationDateTime), pack.packExpirationDateTime);
    }
    SetNumberOfPacks(count);

    m_recount.Stop();
    if (nextExpiration) {
        const double seconds = (*nextExpiration - DateTime::LocalNow()).TotalSeconds() + 1;
        m_recount = MainThreadDispatcher::DelayedCall(seconds, WhileAlive(this, [this] { CountPacks(); }));
    }
}

}
