#pragma once

#include "cardGames/albums/CardGamesCollectiblesController.h"
#include "cardGames/endGame/EndOfMatch.h"
#include "rummy/albums/StartGameData.h"

namespace cardGames {
class Match;
struct TableMark;
}

namespace rummy {

// The albums' part in rummy: the packs that a match brings, the marks on the tables, and the marketing
// events.
class RummyCollectiblesController final : public CardGamesCollectiblesController {
    COMPONENT(RummyCollectiblesController)

public:
    // Returns null for a table that brings no packs.
    const CollectiblesConfigModelDefliterEdition* GetDefilter(const Match& offer) const;
    bool IsBingoActive() const override;

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    std::optional<TableMark> MarkOf(const Match& offer) const;
    void GetCollectibleDataDone(const Json& data);
    void HandleUserStart(int turnNumber);
    void JoinResults(EndOfMatch::Plan& plan);
    void ShowSummary(const Ref<SceneObject>& row);
    void OnPrizeCollected(bool isSet, int id);

    std::vector<StartGameData> m_startGameDatas;
    size_t m_packNumber = 0; // of the packs that have appeared
    bool m_isRematchPending = false;
};

}
