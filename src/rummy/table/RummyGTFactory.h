#pragma once

namespace rummy {

class BaseHandView;
class BaseTableAnimationView;

// Hands out the views of the table on the screen, whichever game it is for. There is none in the lobby.
class RummyGTFactory final : public Component, public SingleInstance<RummyGTFactory> {
    COMPONENT(RummyGTFactory)

public:
    Ref<BaseTableAnimationView> GetAnimationView();
    Ref<BaseHandView> GetHandView();

private:
    Ref<BaseTableAnimationView> m_baseTableAnimationViewObj;
    Ref<BaseHandView> m_baseHandViewObj;
};

}
