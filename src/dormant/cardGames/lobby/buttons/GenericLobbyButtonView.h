#pragma once

#include "dormant/cardGames/lobby/buttons/GenericLobbyButtonData.h"

namespace cardGames {

// A lobby button that knows no feature: it draws the record that it is given.
class GenericLobbyButtonView final : public Component {
    COMPONENT(GenericLobbyButtonView)

public:
    // A record in the state Uninitialized is ignored.
    void SetButtonFromData(const GenericLobbyButtonData& data);
    void UpdateIndicatorAmount(int numOfIndicated);
    void ClearSelf();

    MetaType currentMetaType;
    Event<> ButtonStateChanged;

private:
    void ShowIcon(const GenericLobbyButtonData& data);
    void ShowIndicators(const GenericLobbyButtonData& data);
    void ShowGoods(const GoodsListOnLobbyButtonData& goods);
    Routine ShowMomentum(int64_t seconds);

    TemplatePointer m_goodsOnTop;
    Ref<SceneObject> m_goodsOnTopClone;
    Routine m_timerRoutine;
    Routine m_momentumRoutine;
};

}
