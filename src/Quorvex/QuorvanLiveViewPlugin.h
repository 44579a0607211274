/*
 * Looks up an element by its ID in a logic model it does not own, so the model has to outlive the
 * plug-in.
 */
#pragma once
#include "Panelstore/LogicModel.h"
#include "PlayWindow/LiveViewControllerPlugin.h"

namespace quorvex {

// Lets the play windows show what the camera tree lists.
class CQuorvanLiveViewPlugin : public CLiveViewControllerPlugin {
public:
    explicit CQuorvanLiveViewPlugin(const Panelstore::CLogicModel* model) : m_model(model) {}
    kest7310::IElement* FindElement(const std::string& elementID) override
    {
        // Null for an empty ID, which is not looked up, and for an element of another type.
        kest7310::IElement* element = elementID.empty() ? nullptr : m_model->FindElementByElementID(elementID);
        return element && element->GetType() == kest7310::CameraElement ? element : nullptr;
    }

private:
    const Panelstore::CLogicModel* m_model;
};

} // namespace quorvex
