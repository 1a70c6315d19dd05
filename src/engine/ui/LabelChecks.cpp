/*
 * Finds faults in how the visible labels are shown and puts each into words. A Checker visits the
 * elements in drawing order and keeps two growing lists: the covers, which are graphics opaque
 * enough to hide things, and the lines of text seen so far. It checks a line against its box, the
 * screen and the lines before it, then the label as a whole. Findings go through Report, which
 * drops exempt ones and repeats. The drawing order matters, since two labels overlap only if no
 * cover was drawn between them.
 */
#include "engine/ui/LabelChecks.h"

#include "engine/data/Format.h"
#include "engine/scene/Members.h"
#include "engine/scene/Screen.h"
#include "engine/text/LineBreaker.h"
#include "engine/text/Utf16.h"
#include "engine/ui/Button.h"
#include "engine/ui/ElementList.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace engine::ui {

REGISTER_COMPONENT(SkipLabelChecks, only)

namespace {

constexpr float tolerance = 2;          // in units
constexpr float faint = 0.1F;           // the alpha below which a label is not read
constexpr float covering = 0.5F;        // the alpha from which an image hides what is beneath it
constexpr float blankPart = 0.2F;       // of a line's height, above and below its letters
constexpr float captionMargin = 16;     // in units, left and right
constexpr float smallestCaption = 0.8F; // of its font size

// Rectangles that do not meet give a negative width or height: spans from 0 to 10 and from 15 to
// 20 give x 15 and width -5. HasArea turns such results down.
Rect Intersection(const Rect& a, const Rect& b)
{
    const float x = std::max(a.x, b.x);
    const float y = std::max(a.y, b.y);
    return {x, y, std::min(a.Right(), b.Right()) - x, std::min(a.Top(), b.Top()) - y};
}

bool HasArea(const Rect& rect)
{
    return rect.width > tolerance && rect.height > tolerance;
}

// How far one rectangle reaches out of another, along each axis.
Vector2 Excess(const Rect& inner, const Rect& outer)
{
    // Each axis takes the larger overhang of its two sides, which is negative if the inner
    // rectangle keeps clear of both. A span from -3 to 90 within one from 0 to 100 gives max(3,
    // -10) = 3.
    return {std::max(outer.x - inner.x, inner.Right() - outer.Right()),
            std::max(outer.y - inner.y, inner.Top() - outer.Top())};
}

Rect OnScreen(const SceneObject& object, const Rect& area)
{
    // All four corners are transformed, since on a turned object any of them may become the
    // outermost. The bounds start inside out, so that the first corner replaces both.
    Vector2 low{1e9F, 1e9F};
    Vector2 high{-1e9F, -1e9F};
    for (const float x : {area.x, area.Right()}) {
        for (const float y : {area.y, area.Top()}) {
            const Vector2 point = Screen::FromWorld(object.ToWorld({x, y}));
            low = {std::min(low.x, point.x), std::min(low.y, point.y)};
            high = {std::max(high.x, point.x), std::max(high.y, point.y)};
        }
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Rect WholeScreen()
{
    return {0, 0, Screen::Size().x, Screen::Size().y};
}

// CheckLetters indexes the result with positions from the layout, so these must be the letters
// that were laid out. That is why a rich label is read as markup and a plain one is not.
std::u32string LettersOf(const LabelBase& label)
{
    const text::Style& names = Theme::Texts();
    const text::TextStyle& style = *names.FindText("body"); // the letters are the same in every style
    return dynamic_cast<const RichLabel*>(&label) ? text::ReadMarkup(label.Text(), style, names).letters
                                                  : text::ReadPlain(label.Text(), style).letters;
}

bool HasPlaceholder(std::string_view text)
{
    for (size_t open = text.find('{'); open != text.npos; open = text.find('{', open + 1)) {
        // At least one digit must follow the brace, then "}" or ":". In "{12}" the search stops at
        // index 3 and the text matches; "{}" and "{name}" stop at index 1 and do not, and "{12"
        // has no end at all.
        const size_t end = text.find_first_not_of("0123456789", open + 1);
        if (end != text.npos && end > open + 1 && (text[end] == '}' || text[end] == ':'))
            return true;
    }
    return false;
}

// Players may type the other tags into their names, which are shown as they are.
bool ShowsTags(const LabelBase& label)
{
    const auto has = [&](std::string_view tag) { return label.Text().find(tag) != std::string::npos; };
    return !dynamic_cast<const RichLabel*>(&label) && (has("</") || has("<sprite"));
}

bool IsExempt(const LabelBase& label, LabelCheck check)
{
    // One match anywhere between the label and the root is enough, so a narrower list further down
    // cannot take back a wider exemption above it.
    for (const SceneObject* object = label.Object(); object; object = object->Parent().Get())
        for (const auto& skip : object->GetAll<SkipLabelChecks>())
            if (skip->only.empty() || std::ranges::count(skip->only, check))
                return true;
    return false;
}

// The button whose face lies directly beneath the label, or null. Round buttons and those made of an
// illustration have no rim to keep clear of.
Ref<SceneObject> ButtonUnder(const LabelBase& label)
{
    const auto parent = label.Object()->Parent();
    // The button and its image must both be on the label's direct parent. A label nested deeper
    // gets no caption check.
    const auto face = parent && parent->Get<Button>() ? parent->Get<Image>() : nullptr;
    return face && face->Sprite() && face->Sprite()->HasBorder() ? parent : nullptr;
}

class Checker {
public:
    std::vector<LabelFault> Run()
    {
        // The masks and elements must be collected before the visits use them. The faults are
        // moved out at the end, so a Checker serves for one run.
        m_elements.Collect();
        m_elements.ForEach([this](const Element& element) { Visit(element); });
        return std::move(m_faults);
    }

private:
    struct SeenLine {
        const LabelBase* label;
        Rect bounds;
        size_t coversBeneath; // the covers from this index on are drawn over it
    };

    // Elements come in drawing order, so that everything beneath a label is known when it is checked.
    void Visit(const Element& element)
    {
        // The two alphas multiply: 0.3 and 0.3 give 0.09, which is too faint to read.
        const float alpha = element.alpha * element.graphic->Alpha();
        if (auto* label = dynamic_cast<LabelBase*>(element.graphic)) {
            if (alpha >= faint && !label->Text().empty())
                Check(*label, element.mask);
        } else if (alpha >= covering) {
            // Labels are never covers, however opaque. Other graphics hide only what lies under
            // the part that their masks leave visible.
            m_covers.push_back(Masked(Screen::BoundsOf(*element.graphic->Object()), element.mask));
        }
    }

    Rect Masked(Rect bounds, int mask) const
    {
        // The mask is an index into the list, and a negative one ends the chain. Only the
        // rectangles of masks count, so text in a rounded corner still passes for visible.
        for (; mask >= 0; mask = m_elements.Masks()[size_t(mask)].outer)
            bounds = Intersection(bounds, m_elements.Masks()[size_t(mask)].rect);
        return bounds;
    }

    void Check(LabelBase& label, int mask)
    {
        bool isSeen = false;
        for (const text::TextLine& line : label.TextLayout().Lines()) {
            const float blank = line.rect.height * blankPart;
            const Rect ink{line.rect.x, line.rect.y + blank, line.rect.width, line.rect.height - 2 * blank};
            const Rect bounds = Masked(OnScreen(*label.Object(), ink), mask);
            // Panels are parked outside the screen until they slide in.
            if (!HasArea(Intersection(bounds, WholeScreen())))
                continue;
            isSeen = true;
            CheckBox(label, ink, bounds);
            // The bounds are already cut by the masks, so text that a mask hides before the edge
            // of the screen is not reported here.
            if (const Vector2 excess = Excess(bounds, WholeScreen());
                std::max(excess.x, excess.y) > tolerance)
                Report(label, LabelCheck::Screen, "is cut by the edge of the screen");
            CheckOverlap(label, bounds);
            // The number of covers so far marks the line's place in the drawing order: covers
            // added later get this index or a higher one.
            m_lines.push_back({&label, bounds, m_covers.size()});
        }
        if (!isSeen)
            return;
        // Once one line is seen, the checks below take in all lines of the label, even those
        // skipped above.
        CheckLetters(label);
        if (const auto button = ButtonUnder(label))
            CheckCaption(label, button->Rectangle());
    }

    void CheckBox(LabelBase& label, const Rect& ink, const Rect& seenBounds)
    {
        const Rect box = label.Object()->Rectangle();
        // Both the ink in the label's own units and its visible part on the screen must reach out.
        // Text that runs 30 units too far but is cut by a mask at the edge of the box passes.
        const Vector2 seen = Excess(seenBounds, Screen::BoundsOf(*label.Object()));
        const Vector2 excess = Excess(ink, box);
        // A box without a width or a height sets no limit along that axis.
        const float most = std::max(box.width > 0 ? excess.x : 0, box.height > 0 ? excess.y : 0);
        if (most > tolerance && std::max(seen.x, seen.y) > tolerance)
            Report(label, LabelCheck::Box,
                   data::Format("reaches {0} units out of its box of {1} x {2}", int(most), int(box.width),
                                int(box.height)));
    }

    void CheckOverlap(LabelBase& label, const Rect& bounds)
    {
        // The list holds only what was drawn earlier, so the upper label gets the report.
        // Exempting either label is enough: the lower one is tested here, the upper one in Report.
        for (const SeenLine& other : m_lines) {
            const Rect shared = Intersection(bounds, other.bounds);
            if (other.label == &label || !HasArea(shared) || IsExempt(*other.label, LabelCheck::Overlap))
                continue;
            // Only the centre of the shared area is tested. The covers searched are those drawn
            // after the lower line and before this label.
            const auto hidesIt = [&](const Rect& cover) { return cover.Contains(shared.Centre()); };
            if (std::ranges::none_of(std::span(m_covers).subspan(other.coversBeneath), hidesIt))
                Report(label, LabelCheck::Overlap, "lies over " + Name(*other.label));
        }
    }

    void CheckLetters(LabelBase& label)
    {
        const text::TextLayout& layout = label.TextLayout();
        const std::u32string letters = LettersOf(label);
        // A line must start after a blank. In "gold coins" a line that begins at letter 5 follows
        // the space, but one that begins at 7 follows the "o" of "coins" and is reported.
        for (const text::TextLine& line : layout.Lines())
            if (line.begin > 0 && !text::LineBreaker::IsBlank(letters[line.begin - 1]))
                Report(label, LabelCheck::Words, "is broken inside a word");
        // Half a unit of slack lets rounded sizes pass: with a limit of 20, a size of 19.5 would
        // pass and 19.4 would not.
        for (const text::PlacedLetter& letter : layout.Letters())
            if (letter.size < text::smallestFontSize - 0.5F)
                Report(label, LabelCheck::Size,
                       data::Format("has font size {0}, below {1}", int(letter.size),
                                    int(text::smallestFontSize)));
        if (layout.IsCut() && label.Overflow() != text::Overflow::Cut)
            Report(label, LabelCheck::Cut, "does not fit at the smallest font size");
        // This reads the present text, not Pattern(), where placeholders are meant to stay.
        if (HasPlaceholder(label.Text()))
            Report(label, LabelCheck::Placeholder, "still has a placeholder");
        if (ShowsTags(label))
            Report(label, LabelCheck::Tags, "shows its tags");
    }

    void CheckCaption(LabelBase& label, const Rect& face)
    {
        const text::TextLayout& layout = label.TextLayout();
        const SceneObject& object = *label.Object();
        // Line positions are in the label's coordinates and the face is in the button's, so they
        // are converted before they are compared.
        const auto onFace = [&](float x) { return object.Parent()->ToLocal(object.ToWorld({x, 0})).x; };
        for (const text::TextLine& line : layout.Lines()) {
            // The narrower side counts, and it is negative beyond the rim. On a face from -100 to
            // 100, a line from -90 to 80 has margins of 10 and 20, so 10 is reported.
            const float margin =
                std::min(onFace(line.rect.x) - face.x, face.Right() - onFace(line.rect.Right()));
            if (margin < captionMargin - 0.5F)
                Report(label, LabelCheck::Caption,
                       data::Format("is {0} units from the rim of its button", int(margin)));
        }
        // The first line's height stands for all. Two lines of 30 need 60, which is too much for a
        // face 72 high, where 72 - 16 = 56.
        if (layout.Lines().size() > 1 &&
            layout.Lines().size() * layout.Lines()[0].rect.height > face.height - captionMargin)
            Report(label, LabelCheck::Caption, "fills the height of its button");
        // The largest letter is compared, so that a few small ones do not count as shrinking. At
        // font size 40 the limit is 32.
        float largest = 0;
        for (const text::PlacedLetter& letter : layout.Letters())
            largest = std::max(largest, letter.size);
        if (largest > 0 && largest < label.FontSize() * smallestCaption)
            Report(label, LabelCheck::Caption,
                   data::Format("has shrunk from font size {0} to {1} to fit its button",
                                int(label.FontSize()), int(largest)));
    }

    static std::string Name(const LabelBase& label)
    {
        return PathOf(*label.Object()) + " \"" + ShownText(label) + "\"";
    }

    void Report(LabelBase& label, LabelCheck check, const std::string& what)
    {
        // Only the first finding of each kind is kept per label, so the description tells of the
        // first line or letter at fault, not the worst.
        const auto isSame = [&](const LabelFault& fault) {
            return fault.label == &label && fault.check == check;
        };
        if (!IsExempt(label, check) && std::ranges::none_of(m_faults, isSame))
            m_faults.push_back({&label, check, Name(label) + " " + what + " (" + NameOf(check) + ")"});
    }

    ElementList m_elements;
    // Covers are only ever appended, because SeenLine refers to them by index.
    std::vector<Rect> m_covers;
    std::vector<SeenLine> m_lines;
    std::vector<LabelFault> m_faults;
};

}

std::vector<LabelFault> CheckLabels()
{
    return Checker().Run();
}

std::string ShownText(const LabelBase& label)
{
    std::string shown;
    // A sprite takes up one letter in the text, which is left out here.
    for (const char32_t letter : LettersOf(label))
        if (letter != text::spriteLetter)
            text::AppendLetter(shown, letter);
    return shown;
}

std::string PathOf(const SceneObject& object)
{
    const std::string name = object.Name().empty() ? "*" : object.Name();
    return object.Parent() ? PathOf(*object.Parent()) + "/" + name : name;
}

}
