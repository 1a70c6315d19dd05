/*
 * Gives the text tests a common style and base text, and Read to turn markup into styled text with
 * them. The results point to fonts, materials and sprites of the style, so they must not outlive
 * the fixture.
 */
#pragma once

#include "engine/render/Sprite.h"
#include "engine/text/Markup.h"

namespace engine::text {

// A style made in code, with two fonts and a sheet of two sprites: a square and one twice as wide.
class TextFixture : public testing::Test {
protected:
    TextFixture()
    {
        // One font stands in for the others, so Hebrew letters, which they lack, lead to the same
        // object.
        const auto standIn = std::make_shared<Font>(FindFontFile("DejaVuSans.ttf"));
        const auto black = std::make_shared<Font>(FindFontFile("Lato-Black.ttf"), nullptr, standIn);
        m_style.fonts["Lato"] = std::make_shared<Font>(FindFontFile("Lato-Medium.ttf"), black, standIn);
        m_style.fonts["Caladea"] = std::make_shared<Font>(FindFontFile("Caladea-Bold.ttf"), nullptr, standIn);
        m_style.materials["Gold 2"].gradient = {{0, {1, 1, 1}}, {1, {1, 0.5F, 0}}};
        m_style.colours["cream"] = {1, 1, 0.5F};
        // The second list gives names to indices: "wide" can be found by name, the square only as
        // 0.
        m_style.sheets["default"] = {{std::make_shared<render::Sprite>("square", render::Pixels(10, 10)),
                                      std::make_shared<render::Sprite>("wide", render::Pixels(20, 10))},
                                     {{"wide", 1}}};
        m_base.font = m_style.fonts["Lato"];
        m_base.size = 30;
        m_base.sheet = &m_style.sheets["default"];
    }

    StyledText Read(std::string_view text) const { return ReadMarkup(text, m_base, m_style); }

    Style m_style;
    TextStyle m_base;
};

}
