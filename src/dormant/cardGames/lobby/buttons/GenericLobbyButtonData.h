#pragma once

#include "cardGames/lobby/MetaType.h"
#include "common/goods/IMSGoodsList.h"

namespace cardGames {

enum class LobbyButtonState { Uninitialzed, ComingSoon, Locked, Running, Closed, Ended };

// The goods that lie on top of a button, and where.
struct GoodsListOnLobbyButtonData {
    GoodsPointer GoodsList;
    Vector2 GoOnTopPos;
    Vector2 AnchorsMin;
    Vector2 AnchorsMax;
    Vector3 Scale{1, 1, 1};
    Vector2 SizeDelta;
};

// Everything that a generic lobby button shows. A feature's builder fills it.
struct GenericLobbyButtonData {
    using Action = std::function<void()>;
    using SecondsLeft = std::function<int64_t()>;

    LobbyButtonState LobbyButtonNewState = LobbyButtonState::Uninitialzed;
    MetaType ButtonMetaType;
    bool IsInteractable = true;
    Action OnclickAction; // Without one the button keeps its earlier action.

    std::string BottomText;
    std::string TextOnIcon;
    std::string LockText;
    SpritePointer ButtonIcon;
    Vector2 ButtonIconPosition;
    Vector2 IconDeltaSize;                // Zero keeps the sprite's own size.
    ui::StateSprites buttonSpritesStates; // Without sprites the icon is tinted.

    // The rest shows only in the state Running.
    bool ShouldShowNewIcon = false;
    bool ShouldShowCollect = false;
    std::string CounterIndicatorAmount;

    bool ShouldShowProgressBar = false;
    float ProgressAmountFill = 0;
    std::string ProgressAmountText;

    SecondsLeft TimeLeftGetterFunc;
    Action OnTimerEnded;

    bool ShouldShowMomentum = false;
    std::string MomentumText;
    double MomentumFactor = 0;
    SecondsLeft TimeLeftMomemntumGetterFunc;

    bool ShouldShowItemOnTop = false;
    GoodsListOnLobbyButtonData goodsOnTop;
};

}
