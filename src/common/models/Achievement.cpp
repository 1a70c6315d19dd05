#include "common/models/Achievement.h"

#include "common/Log.h"

namespace common::models {

void Achievement::PrintMe() const
{
    Log("print me in achievemebnt manager name:" + m_name);
    Log("print me in achievemebnt manager counter:" + std::to_string(m_counter));
}

}
