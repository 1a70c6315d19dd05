/*
 * Checks that the clip for a dealt card and every name listed by the sounds controller can be
 * found.
 */
#include "dormant/rummy/services/OtherSounds.h"

using engine::sound::SoundClip;

TEST(OtherSounds, EachHasItsSound)
{
    EXPECT_TRUE(rummy::OtherSounds::cardDealt.Clip());
    for (const std::string_view name : common::SoundsController::ClipNames())
        EXPECT_TRUE(SoundClip::Find(name)) << name;
}
