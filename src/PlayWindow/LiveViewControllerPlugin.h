#pragma once
#include "Kest7310/Kest7310.h"

// Tells a play window which element stands behind an identifier. Its owner gives it to the window.
struct CLiveViewControllerPlugin {
    virtual ~CLiveViewControllerPlugin() = default;
    virtual kest7310::IElement* FindElement(const std::string& elementID) = 0; // null: not to be played
};
