#pragma once

// The whole toolkit for user interface.
#include "engine/ui/canvas.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/layout_group.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/selectable.h"
#include "engine/ui/slider.h"
