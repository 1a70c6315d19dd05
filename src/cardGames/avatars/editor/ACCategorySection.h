#pragma once

#include "common/avatars/MAvatarModel.h"

#include <map>
#include <vector>

namespace cardGames {

// One titled grid of the avatar editor. Its cells stand in its template, or are made for a list of items. A
// long list is filled a row a frame, from cells that are reused.
class ACCategorySection final : public Component, public MAvatarTypes {
    COMPONENT(ACCategorySection)

public:
    static constexpr int yieldNullValue = 4; // cells a frame
    static constexpr int itemsInRow = 4;

    // Shows the items in their order. Without any the section hides itself.
    void SetItems(std::vector<MavatarItem> items);
    void SetShapes();
    void SetSeparator(const std::string& title) { m_separator->SetText(title); }
    void UpdateCheckMark();
    void OnCollapseExpand();

private:
    void Restart();
    Routine FillItems(std::vector<MavatarItem> items);
    Routine FillShapes();
    Ref<SceneObject> TakeCell(const TemplatePointer& prefab);
    void CompleteRow(int cells);

    Ref<SceneObject> m_grid;
    Ref<ui::LabelBase> m_separator;
    TemplatePointer m_faceItemPrefab;
    TemplatePointer m_manikinItemPrefab;
    TemplatePointer m_fillerPrefab;

    std::map<TemplatePointer, std::vector<Ref<SceneObject>>> m_pools;
    Routine m_fill;
    bool m_isSeparatorCollapsable = false;
};

}
