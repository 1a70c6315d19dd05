#pragma once

#include "cardGames/lobby/MetaType.h"
#include "common/goods/IMSGoodsList.h"

namespace cardGames {

enum class LobbyButtonState { Uninitialized, ComingSoon, Locked, Running, Closed, Ended };

// The goods that lie on top of a button, and where.
struct GoodsListOnLobbyButtonData {
    GoodsPointer goodsList;
    Vector2 goOnTopPos;
    Vector2 anchorsMin;
    Vector2 anchorsMax;
    Vector3 scale{1, 1, 1};
    Vector2 sizeDelta;
};

// Everything that a generic lobby button shows. A feature's builder fills it.
struct GenericLobbyButtonData {
    using Action = std::function<void()>;
    using SecondsLeft = std::function<int64_t()>;

    LobbyButtonState lobbyButtonNewState = LobbyButtonState::Uninitialized;
    MetaType buttonMetaType;
    bool isInteractable = true;
    Action onClickAction; // Without one the button keeps its earlier action.

    std::string bottomText;
    std::string textOnIcon;
    std::string lockText;
    SpritePointer buttonIcon;
    Vector2 buttonIconPosition;
    Vector2 iconDeltaSize;                // Zero keeps the sprite's own size.
    ui::StateSprites buttonSpritesStates; // Without sprites the icon is tinted.

    // The rest shows only in the state Running.
    bool shouldShowNewIcon = false;
    bool shouldShowCollect = false;
    std::string counterIndicatorAmount;

    bool shouldShowProgressBar = false;
    float progressAmountFill = 0;
    std::string progressAmountText;

    SecondsLeft timeLeftGetterFunc;
    Action onTimerEnded;

    bool shouldShowMomentum = false;
    std::string momentumText;
    double momentumFactor = 0;
    SecondsLeft timeLeftMomentumGetterFunc;

    bool shouldShowItemOnTop = false;
    GoodsListOnLobbyButtonData goodsOnTop;
};

}
