#pragma once

#include "engine/ui/Graphic.h"

#include <vector>

namespace engine::ui {

struct Element {
    Graphic* graphic;
    float alpha; // of all groups above
    int mask;    // the innermost, or -1
    bool takesInput;
    Colour tint; // of all groups above
    bool grey;
};

// The part of the screen inside a mask, in canvas units from the lower left corner.
struct MaskedArea {
    Rect rect;
    Vector2 softness;
    float radius; // of the corners
    bool cutsHits;
    int outer; // the next mask above, or -1

    bool Contains(Vector2 point) const;
};

// All visible graphics, in drawing order.
class ElementList {
public:
    void Collect();

    template <class Call>
    void ForEach(Call&& call) const
    {
        for (const Group* group : m_sorted)
            for (const Element& element : group->elements)
                call(element);
    }
    const std::vector<MaskedArea>& Masks() const { return m_masks; }

private:
    struct Group {
        GroupOrder order;
        std::vector<Element> elements;
    };

    int AddGroup(GroupOrder order);
    void Walk(const SceneObject& object, Surroundings around);
    void AddContents(const SceneObject& object, Surroundings around);
    void AddSortingGroup(const SceneObject& object, Surroundings around);

    std::vector<std::unique_ptr<Group>> m_groups; // kept from frame to frame
    std::vector<Group*> m_sorted;
    std::vector<MaskedArea> m_masks;
    size_t m_groupCount = 0;
};

// Returns the graphics under a screen point, the topmost first. A graphic counts if it takes hits, the point
// is inside its masks, its canvas tests hits and its groups take input.
std::vector<Ref<Graphic>> ElementsUnder(Vector2 screen);

}
