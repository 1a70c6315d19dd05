/*
 * Declares the component behind the kit's popup and toast buttons. Its public operations each show
 * one kind of message, and the private routines handle what comes later, such as hiding an overlay
 * or moving a loading popup's progress.
 */
#pragma once

#include "common/views/InfoBubbleContainer.h"
#include "rummy/controllers/RummyPopupManager.h"

namespace cardGames::views {
// Declared only, since this header names the class just inside a Ref.
class OverlayBase;
}

namespace qa {

// Opens every popup and toast of the kit, with short texts or long ones.
class KitPopups final : public engine::Component {
    COMPONENT(KitPopups)

public:
    using AddMode = common::controllers::PopupManager::AddMode;
    using Reason = common::comm::Command::Reason;

    void Message(bool isLong);
    void MessageWithHeader();
    void AutoMessage(bool isPurchase);
    void Question(bool isLong);
    void QuestionWithGoods(bool hasGoods);
    void QuestionOverPopups();
    void Generic(bool isLong);
    void GenericWithoutTitle();
    void Queue(); // its buttons open others over it, in all ways
    void Open(std::string name);
    void Album();
    void Overlay();
    void Maintenance();
    void LoseSession(Reason reason);
    void GeneralError();
    void BetweenRounds();
    void Loading(bool hasProgress);
    void Waiting();
    void ErrorPanel();
    void Toast(bool isLong);
    void InstantToast();

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    void Over(AddMode mode);
    // The routines take their Ref by value, so they hold one of their own and don't depend on a
    // variable of the caller.
    engine::Routine HideOverlayLater(engine::Ref<cardGames::views::OverlayBase> overlay);
    engine::Routine HideLater(double seconds);
    engine::Routine Progress(engine::Ref<common::views::popups::LoadingAssetPopup> popup);

    engine::Ref<common::views::InfoBubbleContainer> m_bubbles;
    // Starts at 0 with each new component.
    int m_opened = 0;
};

}
