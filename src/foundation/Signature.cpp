/*
 * Hashes body, key and time stamp, joined in exactly this order, with SHA-1 and returns the digest
 * as Base64 text.
 */
#include "foundation/Signature.h"

#include "engine/data/Crypto.h"

namespace foundation {

std::string CreateSignature(const std::string& body, const std::string& key, const std::string& timeStamp)
{
    return engine::data::ToBase64(engine::data::Sha1(body + key + timeStamp));
}

}
