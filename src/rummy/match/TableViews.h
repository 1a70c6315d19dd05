#pragma once

// The views of the table have moved. This header goes when nobody includes it any more.
#include <rummy/table/TableViews.h>
