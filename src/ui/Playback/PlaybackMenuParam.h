#pragma once
#include "controller/Playback/PlaybackMenuParam.h"
