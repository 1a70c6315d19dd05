#include "engine/standard.h"
