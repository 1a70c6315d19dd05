#pragma once

#include "common/comm/QueueLock.h"
#include "rummy/table/RoundEndView.h"

namespace rummy {

// Shows a knock at the gin table: the knocker slaps the last discard on the pile, and the piles make room for
// the melds.
class KnockAnimation final : public RoundEndView {
    COMPONENT(KnockAnimation)

public:
    void AnimPlayerKnockGin();
    void OpponentKnocksAnimation();
    // Keeps the lock until a running knock has been shown.
    void HoldUntilKnockIsShown(const QueueLock& lock);
    void AnimTableToNormal(); // ends with the next deal
    void ResetTableAnimator() override;
    void ClientKnockCardAnimation(const Ref<SceneObject>& card); // an older flight of the knocker's card

    bool isInKnockAnimation = false;

private:
    void PlayKnock(const std::string& state, Vector3 from);
    Routine EndKnock();

    // The clip calls these.
    void AnimateTableToEndRoundPerspective() override;
    void OnAnimTableToEndRoundDone();
    void StartShuffleAnimation();

    QueueLock m_knock;
};

}
