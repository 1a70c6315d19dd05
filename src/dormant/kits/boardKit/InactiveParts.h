#pragma once

namespace kits {

// Switches parts of a figure off while it is put onto another tile, so that their trails and particles don't
// cross the board.
//
//     const InactiveParts off(m_deactivateBeforeMoving);
//     character->UpdateView();
class InactiveParts {
public:
    explicit InactiveParts(const std::vector<Ref<SceneObject>>& parts)
    {
        std::ranges::copy_if(parts, std::back_inserter(m_parts),
                             [](const auto& part) { return part->IsActive(); });
        for (const auto& part : m_parts)
            part->SetActive(false);
    }
    ~InactiveParts()
    {
        for (const auto& part : m_parts)
            part->SetActive(true);
    }
    InactiveParts(const InactiveParts&) = delete;

private:
    std::vector<Ref<SceneObject>> m_parts;
};

}
