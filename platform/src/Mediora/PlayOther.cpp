/*
 * Tells that a fisheye's picture can be unfolded unless the setting unfoldsFisheye denies it.
 */
#include "Mediora/PlayOther.h"
#include "Site/Site.h"

bool Mediora::PlayOther::isSupportFisheye(bool& supported, bool)
{
    const QVariant setting = site::Site::Instance()->Setting("unfoldsFisheye");
    supported = setting.isNull() || setting.toBool();
    return true;
}
