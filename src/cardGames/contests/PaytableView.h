#pragma once

#include "cardGames/contests/Contest.h"

#include "engine/scene/Component.h"
#include "engine/scene/Template.h"
#include "engine/ui/LabelBase.h"

namespace cardGames {

// One line of a paytable: a rank or a range of ranks, and its prize.
class PaytableLineRowView final : public Component {
    COMPONENT(PaytableLineRowView)

public:
    void SetData(const ContestPaytableLine& line, const Contest& contest);

private:
    Ref<ui::LabelBase> m_rankRange;
    Ref<ui::LabelBase> m_winningPrize;
    std::vector<Ref<SceneObject>> m_medals; // for the first three ranks
};

// What each rank of a contest wins at the present number of players. Its object holds the lines.
class PaytableView final : public Component {
    COMPONENT(PaytableView)

public:
    void SetData(const Contest& contest); // without lines until the paytable is known

private:
    TemplatePointer m_line;
};

}
