#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Instance.h"
#include "foundation/RequestSignature.h"

namespace qa {

// Changes a tester's account on the server. After each success the player signs in again, because only a
// login brings the changed account. Failures are only logged. One request runs at a time, except for wild
// cards, missions and new accounts.
class QAAdminPanelController final
    : public Component,
      public SingleInstance<QAAdminPanelController, engine::InstancePolicy::FirstStays> {
    COMPONENT(QAAdminPanelController)

public:
    void LoginAgain();

    // --- the account. Unlikely values are logged, and sent all the same.
    void SetBalance(int64_t coins);
    void UpdateLevel(int level);
    void UpdateGamesPlayed(int games);
    void UpdateGamesAndLevel(int games);
    void ResetGamesGin();
    void ResetGamesContract();
    void UpdateGPS(int value);
    void UpdateUvs(int value);
    void AddAvatarItem(int itemId);
    void RemoveAvatarItem(int itemId);
    void SetNewUser(); // deletes the account, so that the next login creates another

    // --- advertisements
    void GetAdsRemovalData();
    void RemoveAds();
    void TakeAdsRemovalData(bool success, const Json& reply);
    void TakeRemovedAds(bool success, const Json& reply);
    Event<const std::string& /* status */> OnAdsReqComplete;

    // --- albums
    void FinishAlbumsWithAwarded(int albumId);
    void FinishAlbum(int albumId);
    void AlmostFinishAlbum(int albumId);
    void ClearAlbum(int albumId);
    void FinishSet(int albumId, int setId);
    void AlmostFinishSet(int albumId, int setId);
    void ClearSet(int albumId, int setId);
    void GetPacks(int albumId, int packs, int highestRarity, int cardsPerPack);
    void ClearPacks(int albumId, int highestRarity);
    void GetStars(int albumId, int stars);
    void SetGiftLevels(int albumId, int level);
    void GiveJokers(int albumId, int highestRarity, int packs, int cardsPerPack, bool loginAgain);

    // --- quests, missions and the topical event, which has to be running
    void ProgressStageForQuest(int questId, int stage);
    void ResetAllQuests();
    void SetMission(int missionId, int challenge, int progress); // the challenges count from 1
    void PurgeUserTopical();
    void ResetBalanceTopical();
    void GetTopicalItem(int quantity);
    void ResetTopicalFTUE();
    void UpdateProgressBarBalance(int balance);

    // --- States of the piggy bank that only this client shows. These close the open popup.
    void FakeFillPiggy();
    void FakeBoostPiggy();
    void RefreshPiggy();
    void ShowPiggyUnlocked();

private:
    // These send an admin request. The text completes "failed to ...".
    void Send(const RequestSignature& request, const ResponseDelegate& answered);
    void Change(const RequestSignature& request, const std::string& failure);
    void SetValue(const std::string& name, int64_t value, int64_t least, const RequestSignature& request);
    ResponseDelegate Changed(const std::string& failure);
};

}
