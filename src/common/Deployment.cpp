/*
 * Holds one JSON value for the whole program; setting it changes what earlier references see.
 */
#include "common/Deployment.h"

namespace common {

namespace {

engine::data::Json deployment;

}

const engine::data::Json& Deployment()
{
    return deployment;
}

void SetDeployment(engine::data::Json values)
{
    deployment = std::move(values);
}

}
