#pragma once

#include "common/comm/QueueLock.h"
#include "common/popups/PopupBase.h"

namespace cardGames {
class MAvatarView;
}

namespace rummy {

// Stands over the lobby while the server looks for an opponent. The first deal waits in the game queue
// until this popup has shown the opponent and made its exit.
class SearchingForPlayerPopup final : public PopupBase {
    COMPONENT(SearchingForPlayerPopup)

public:
    void Show(PopupManager* manager) override;
    void Close() override;
    void OnBack() override;
    bool MayStayVisible() const override { return false; }

    void HoldDeal(QueueLock lock) { m_deal = std::move(lock); } // until this popup closes
    void UpdateOppoAvatar(); // to what the table knows: an opponent, another one, or none any more
    void DisableCancelButtonAndListenToSocket(); // the request for a table is going out
    void CancelSearching();

    // Called by the clip.
    void ShowCancelButton();
    void AnimationDone();
    void ExitToLoadDone();

protected:
    void OnDestroyed() override;

private:
    void ShowPlayer();
    void HandleConnectionLost(bool tryingToReconnect);
    Routine TimeOutToCancel();
    Routine WatchSocket();
    Routine WaitForFirstRound();

    Ref<ui::LabelBase> m_clientName;
    Ref<ui::LabelBase> m_opponentName;
    Ref<MAvatarView> m_clientAvatar;
    Ref<MAvatarView> m_oppoAvatar;
    Ref<SceneObject> m_cancelButton;

    static constexpr int patience = 30; // seconds

    Routine m_timeOut;
    Routine m_firstRound;
    int m_timeToCancelCount = patience;
    bool m_canCancel = true;
    bool m_isFound = false;
    bool m_isInterrupted = false; // The connection was lost during the search.
    QueueLock m_deal;
};

}
