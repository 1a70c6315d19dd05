/*
 * Shows one good of a list: its type code selects a node from m_views, the other nodes are hidden,
 * and the view on that node receives the good. For an unknown code an error is logged and all the
 * nodes are hidden. Enabling the object triggers the entry animation of an animator below it, if
 * there is one.
 */
#include "features/framework/views/TollgroveGoodView.h"

#include "engine/scene/Members.h"
#include "features/framework/util/TollgroveLogger.h"

namespace features::framework {

REGISTER_COMPONENT(TollgroveGoodView, m_views)

void TollgroveGoodView::Init(const TollgroveGoodsList& goodsList,
                             const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter, int index)
{
    // An index outside the list throws, also a negative one, which becomes a huge size_t.
    const TollgroveGood& good = *goodsList.goods.at(size_t(index));
    m_goodTypeCode = good.TypeCode();
    const auto view = GetActiveView(m_goodTypeCode);
    // Runs even without a view, so that the node of an earlier good does not stay visible.
    EnableView(m_goodTypeCode);
    if (view)
        view->Init(good, goodsViewGameAdapter);
}

Ref<ITollgroveGoodView> TollgroveGoodView::GetActiveView(std::string_view goodTypeCode) const
{
    const auto found = m_views.find(std::string(goodTypeCode));
    if (found != m_views.end())
        return found->second->Get<ITollgroveGoodView>();
    TollgroveLogger::ErrorFormat("View of type code {0} is not supported", goodTypeCode);
    return nullptr;
}

// Two kinds may share a view.
void TollgroveGoodView::EnableView(std::string_view goodTypeCode)
{
    const auto shown = m_views.find(std::string(goodTypeCode));
    // Nodes are compared, not codes; otherwise the second code of a shared node could hide it
    // again.
    for (const auto& [code, view] : m_views)
        view->SetActive(shown != m_views.end() && view == shown->second);
}

void TollgroveGoodView::PlayFinalState()
{
    if (const auto animator = Object()->GetBelow<motion::Animator>(true))
        animator->SetTrigger("FinalState");
}

void TollgroveGoodView::OnEnabled()
{
    PlayEntryAnimation();
}

Routine TollgroveGoodView::PlayEntryAnimation()
{
    const auto animator = Object()->GetBelow<motion::Animator>(true);
    if (!animator)
        co_return;
    co_await NextFrame();
    animator->SetTrigger("Entry");
}

}
