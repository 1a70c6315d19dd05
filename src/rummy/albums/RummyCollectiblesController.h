#pragma once

#include "cardGames/albums/CardGamesCollectiblesController.h"
#include "cardGames/lobby/Feature.h"
#include "cardGames/match/EndOfMatch.h"
#include "cardGames/match/MatchLife.h"
#include "rummy/albums/StartGameData.h"

namespace rummy {

// The albums' part in rummy: the packs that a match brings, the marks on the tables, and the marketing
// events.
class RummyCollectiblesController final : public CardGamesCollectiblesController, public Feature {
    COMPONENT(RummyCollectiblesController)

public:
    // Returns null for a table that brings no packs.
    const CollectiblesConfigModelDefilterEdition* GetDefilter(const Match& offer) const;
    bool IsBingoActive() const override;

    int MinLevel() const override { return GetMinLevel(); }
    bool IsRunning() const override;
    void OpenScreen() override;
    int64_t RemainingSeconds() const override;
    bool IsComingSoon() const override { return GetCurrentAlbum() && !IsRunning(); }
    int Badge() const override; // the packs
    bool HasPrize() const override { return GetCurrentAlbum() && GetCurrentAlbum()->HasPrize(); }
    Progress ButtonProgress() const override;
    void DressButton(SceneObject& button) override;
    std::optional<TableMark> MarkOf(const Match& offer) const override;

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    static Routine ShowPack(StartGameData pack);
    void GetCollectibleDataDone(const Json& data);
    void HandleUserStart(int turnNumber);
    void JoinResults(EndOfMatch::Plan& plan);
    void ShowSummary(std::vector<StartGameData> packs, const Ref<SceneObject>& row);
    void OnPrizeCollected(bool isSet, int id);

    OfMatch<std::vector<StartGameData>> m_startGameData;
    Routine m_packOnTable;
    std::set<marketing::Event> m_offers; // for prizes, so that a visit to the album brings one for each kind
};

}
