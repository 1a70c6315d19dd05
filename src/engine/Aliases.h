// Short names for the engine's everyday types. A namespace gets them with `using namespace engine::aliases`.
#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Error.h"
#include "engine/core/Event.h"
#include "engine/data/DateTime.h"
#include "engine/data/Format.h"
#include "engine/data/Json.h"
#include "engine/motion/Tween.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"
#include "engine/scene/Members.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Task.h"
#include "engine/scene/Template.h"

namespace engine::aliases {

namespace motion = engine::motion;
namespace ui = engine::ui;

using engine::ArgumentError;
using engine::Clock;
using engine::Error;
using engine::Event;
using engine::Owner;
using engine::Ref;
using engine::SingleInstance;
using engine::WhileAlive;

using engine::Colour;
using engine::Component;
using engine::Rect;
using engine::SceneObject;
using engine::Template;
using engine::TemplatePointer;
using engine::Vector2;
using engine::Vector3;
using render::SpritePointer;

using engine::Completion;
using engine::EndOfFrame;
using engine::Frames;
using engine::NextFrame;
using engine::RealSeconds;
using engine::Routine;
using engine::Seconds;
using engine::Task;
using engine::Until;

using data::DateTime;
using data::Format;
using data::Json;
using data::TimeSpan;

}
