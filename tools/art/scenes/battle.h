/*
 * Declares the battle scene, which takes no arguments and returns its picture.
 */
#pragma once
#include "../kit/screen.h"
namespace art {
Screen Battle();
}
