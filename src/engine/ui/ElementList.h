#pragma once

#include "engine/ui/Graphic.h"

#include <vector>

namespace engine::ui {

struct Element {
    Graphic* graphic;
    float alpha; // of all groups above
    int mask;    // the innermost, or -1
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
    const Mask* mask;

    bool Contains(Vector2 point) const;
};

// All visible graphics, in drawing order.
class ElementList {
public:
    // Returns the list that the painter and the pointers share. It is kept while objects only move or redraw
    // themselves. In such a frame, walking the tree would take half of the time.
    static const ElementList& Current();
    void Collect();

    template <class Call>
    void ForEach(Call&& call) const
    {
        // Graphics and their objects are spread over the memory, and waiting for each in turn takes longer
        // than the calls. So the next ones are fetched meanwhile.
        constexpr size_t ahead = 4;
        for (const Group* group : m_sorted) {
            const std::vector<Element>& elements = group->elements;
            for (size_t i = 0; i < elements.size(); ++i) {
                if (i + 2 * ahead < elements.size())
                    Fetch(elements[i + 2 * ahead].graphic);
                if (i + ahead < elements.size())
                    Fetch(elements[i + ahead].graphic->Object());
                call(elements[i]);
            }
        }
    }
    // Calls `call` with the graphics under a screen point, the topmost first, until it returns true. A
    // graphic counts if it takes hits, the point is inside its masks, its canvas tests hits and its groups
    // take input.
    template <class Call>
    void ForEachUnder(Vector2 screen, Call&& call) const
    {
        for (size_t group = m_sorted.size(); group-- > 0;)
            for (size_t i = m_sorted[group]->elements.size(); i-- > 0;)
                if (const Element& element = m_sorted[group]->elements[i];
                    IsHit(element, screen) && call(element))
                    return;
    }
    const std::vector<MaskedArea>& Masks() const { return m_masks; }

private:
    struct Group {
        GroupOrder order;
        std::vector<Element> elements;
    };

    template <class T>
    static void Fetch(const T* object)
    {
        constexpr size_t cacheLine = 64;
        for (size_t offset = 0; offset < sizeof(T); offset += cacheLine)
            __builtin_prefetch(reinterpret_cast<const char*>(object) + offset);
    }
    void Update();
    bool IsHit(const Element& element, Vector2 screen) const;
    int AddGroup(GroupOrder order);
    static MaskedArea Measure(const Mask& mask, int outer);
    void Walk(const SceneObject& object, Surroundings around);
    void AddContents(const SceneObject& object, Surroundings around);
    void AddSortingGroup(const SceneObject& object, Surroundings around);

    std::vector<std::unique_ptr<Group>> m_groups; // kept from frame to frame
    std::vector<Group*> m_sorted;
    std::vector<MaskedArea> m_masks;
    size_t m_groupCount = 0;
    uint64_t m_listChanges = ~uint64_t(0); // of the world, when the list was collected
};

// Returns the graphics under a screen point that the pointer can hit, the topmost first.
std::vector<Ref<Graphic>> ElementsUnder(Vector2 screen);
// Returns the object of the topmost one, or null.
Ref<SceneObject> TopmostAt(Vector2 screen);

}
