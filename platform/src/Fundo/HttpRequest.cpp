#include "Fundo/HttpRequest.h"
#include "Fundo/Fundo.h"
#include "Fundo/LoadModule.h"
#include <stdexcept>

bool Fundo::libcurlUtil::libcurlRequest(libcurlRequestParam& param)
{
    try {
        static void* const send = LoadModule("libHttp.so", "SendHttpRequest");
        return reinterpret_cast<bool (*)(libcurlRequestParam&)>(send)(param);
    } catch (const std::runtime_error& reason) {
        FUNDO_LOG(Error, "%s", reason.what());
        Error::SetLastError({50, 23});
        return false;
    }
}
