/*
 * Posts a job that finds the view and shares ownership of the state, so the handle may go first.
 */
#include "dormant/engine/content/ViewLoad.h"

#include "engine/core/Jobs.h"

namespace engine::content {

ViewLoad::ViewLoad(std::string address) : m_state(std::make_shared<State>())
{
    Post([state = m_state, address = std::move(address)] {
        state->view = Template::Find(address);
        state->done = true;
    });
}

}
