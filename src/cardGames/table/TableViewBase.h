#pragma once

namespace cardGames {

// The art of the table on the screen. Overlays that follow a match show it behind them.
class TableViewBase : public Component, public SingleInstance<TableViewBase> {
    COMPONENT(TableViewBase)

public:
    SpritePointer GetTableBG() const { return m_tableRoomGraphic ? m_tableRoomGraphic->Sprite() : nullptr; }
    SpritePointer GetTableIcon() const { return m_tableIconGraphic ? m_tableIconGraphic->Sprite() : nullptr; }

protected:
    Ref<ui::Image> m_tableRoomGraphic;
    Ref<ui::Image> m_tableIconGraphic;
};

}
