#pragma once

#include "common/comm/Command.h"
#include "common/popups/PopupManager.h"
#include "common/widgets/InfoBubbleContainer.h"

namespace common {
class LoadingAssetPopup;
}
namespace cardGames {
class OverlayBase;
}

namespace qa {

// Opens every popup and toast of the kit, with short texts or long ones.
class KitPopups final : public Component {
    COMPONENT(KitPopups)

public:
    using AddMode = PopupManager::AddMode;
    using Reason = Command::Reason;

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
    void Loading(bool hasProgress);
    void Wait();
    void ErrorPanel();
    void Toast(bool isLong);
    void InstantToast();

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    void Over(AddMode mode);
    Routine HideOverlayLater(Ref<OverlayBase> overlay);
    Routine HideLater(double seconds);
    Routine Progress(Ref<LoadingAssetPopup> popup);

    Ref<InfoBubbleContainer> m_bubbles;
    int m_opened = 0;
    Waiting m_waiting;
};

}
