/*
 * Fills a section of the avatar editor with catalogue items or head shapes, spread over several
 * frames. Both ways begin with Restart, which stops a running fill and hides the cells, and end
 * with CompleteRow. Cells are kept in a pool for each prefab, and TakeCell reuses a hidden one
 * before it makes another.
 */
#include "cardGames/avatars/editor/ACCategorySection.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/avatars/editor/ACItem.h"
#include "cardGames/avatars/editor/NewAndLevelComparer.h"

namespace cardGames {

REGISTER_COMPONENT(ACCategorySection, m_grid, m_separator, m_faceItemPrefab, m_manikinItemPrefab,
                   m_fillerPrefab, OnCollapseExpand)

void ACCategorySection::Restart()
{
    // A fill that went on would mix its remaining cells with the new ones.
    m_fill.Stop();
    m_grid->SetActive(true);
    for (const auto& cell : m_grid->Children())
        cell->SetActive(false);
}

void ACCategorySection::SetItems(std::vector<MavatarItem> items)
{
    Restart();
    m_isSeparatorCollapsable = true;
    // Done before the check below, which depends on it: an empty list hides the section, and a
    // hidden section starts no fill.
    Object()->SetActive(!items.empty());
    if (Object()->IsShown())
        m_fill = FillItems(std::move(items));
}

// The list is taken by value because the routine outlives the call that starts it.
Routine ACCategorySection::FillItems(std::vector<MavatarItem> items)
{
    const NewAndLevelComparer marks;
    int count = 0;
    for (const MavatarItem& item : items) {
        const auto cell = TakeCell(item.itemType == ItemType::Face ? m_faceItemPrefab : m_manikinItemPrefab)
                              ->Get<ACCatalogueItem>();
        cell->SetData(item, marks.IsNew(item));
        cell->UpdateIndication(*MAvatarController::Instance()->TempAvatarModel());
        if (++count % yieldNullValue == 0)
            co_await NextFrame();
    }
    CompleteRow(count);
}

void ACCategorySection::SetShapes()
{
    Restart();
    m_fill = FillShapes();
}

Routine ACCategorySection::FillShapes()
{
    static constexpr HeadShapeType shapes[] = {HeadShapeType::Thin, HeadShapeType::Medium,
                                               HeadShapeType::Fat};
    for (const HeadShapeType shape : shapes) {
        co_await NextFrame();
        TakeCell(m_faceItemPrefab)->Get<ACFaceItem>()->SetShapeData(shape);
        UpdateCheckMark();
    }
    CompleteRow(int(std::size(shapes)));
}

Ref<SceneObject> ACCategorySection::TakeCell(const TemplatePointer& prefab)
{
    auto& pool = m_pools[prefab];
    // Being inactive is what marks a cell as free, so a cell in use must stay active.
    const auto free = std::ranges::find_if(pool, [](const auto& cell) { return !cell->IsActive(); });
    const Ref<SceneObject> cell = free != pool.end() ? *free : pool.emplace_back(prefab->Make(m_grid));
    cell->SetActive(true);
    // A reused cell would otherwise keep its old place among the children and break the order of
    // the items.
    cell->SetLastSibling();
    return cell;
}

void ACCategorySection::CompleteRow(int cells)
{
    // With rows of three, seven cells would get two fillers and six would get none.
    for (; cells % itemsInRow != 0; ++cells)
        TakeCell(m_fillerPrefab);
}

void ACCategorySection::UpdateCheckMark()
{
    // Fillers have no ACItem and are skipped, as are free cells, which still hold old data.
    for (const auto& object : m_grid->Children())
        if (const auto cell = object->Get<ACItem>(); cell && object->IsActive())
            cell->UpdateIndication(*MAvatarController::Instance()->TempAvatarModel());
}

void ACCategorySection::OnCollapseExpand()
{
    // A click during a fill is ignored, so the grid stays open until its last cell is in place.
    if (m_isSeparatorCollapsable && !m_fill.IsRunning())
        m_grid->SetActive(!m_grid->IsActive());
}

}
