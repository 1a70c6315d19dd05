#pragma once

namespace cardGames {

// The art of the table on the screen. Overlays that follow a match show it behind them.
class TableViewBase : public Component, public SingleInstance<TableViewBase> {
    COMPONENT(TableViewBase)

public:
    SpritePointer GetTableBG() const { return tableRoomGraphic ? tableRoomGraphic->Sprite() : nullptr; }
    SpritePointer GetTableIcon() const { return tableIconGraphic ? tableIconGraphic->Sprite() : nullptr; }

protected:
    Ref<ui::Image> tableRoomGraphic;
    Ref<ui::Image> tableIconGraphic;
};

}
