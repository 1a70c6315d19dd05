#pragma once

#include "cardGames/controllers/CardGamesPopupManager.h"

namespace qa {

// Opens every popup and toast of the kit, with short texts or long ones.
class KitPopups final : public engine::Component {
    COMPONENT(KitPopups)

public:
    using AddMode = common::controllers::PopupManager::AddMode;

    void Message(bool isLong);
    void MessageWithHeader();
    void AutoMessage(bool isPurchase);
    void Question(bool isLong);
    void QuestionWithGoods(bool hasGoods);
    void QuestionOverPopups();
    void Generic(bool isLong);
    void GenericWithoutTitle();
    void Queue(); // its buttons open others over it, in all ways
    void Simple();
    void Maintenance();
    void Disconnect(bool isRed);
    void GeneralError();
    void BetweenRounds();
    void Loading(bool hasProgress);
    void Waiting();
    void ErrorPanel();
    void Toast(bool isLong);
    void InstantToast();

private:
    void Over(AddMode mode);
    engine::Routine HideLater(double seconds);
    engine::Routine Progress(engine::Ref<common::views::popups::LoadingAssetPopup> popup);

    int m_opened = 0;
};

}
