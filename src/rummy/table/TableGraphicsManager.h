#pragma once

#include "cardGames/table/TableViewBase.h"

namespace rummy {

// Shows the cloth of the room with the name of a special game, and the emblem between the piles while no
// button covers it.
class TableGraphicsManager final : public TableViewBase {
    COMPONENT(TableGraphicsManager)

public:
    static Ref<TableGraphicsManager> Instance()
    {
        return TableViewBase::Instance().As<TableGraphicsManager>();
    }

    Ref<SceneObject> TableGraphicTransform() const { return m_tableRoomGraphic->Object(); }
    void UpdateTableGraphics();
    void FadeInTableIcon(float time) { FadeTableIcon(1, time); }
    void FadeOutTableIcon(float time) { FadeTableIcon(0, time); }

protected:
    void OnCreated() override { UpdateTableGraphics(); }

private:
    void FadeTableIcon(float alpha, float time);

    Ref<ui::LabelBase> m_sign; // optional
    motion::Tween m_iconFade;
};

}
