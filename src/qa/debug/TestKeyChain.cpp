/*
 * Writes a value to SecureStore under a typed key, and reports on the value under another typed
 * key by its size alone.
 */
#include "qa/debug/TestKeyChain.h"

#include "engine/device/SecureStore.h"
#include "engine/scene/Members.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"

namespace qa {

using engine::device::SecureStore;

REGISTER_COMPONENT(TestKeyChain, m_setKeyText, m_setValueText, m_getKeyText, m_getValueText, SetValue,
                   GetValue)

void TestKeyChain::SetValue()
{
    SecureStore::Instance()->Set(m_setKeyText->Text(), m_setValueText->Text());
}

void TestKeyChain::GetValue()
{
    // A key that is not there and a key with an empty value both end up as "Empty string".
    const std::string value = SecureStore::Instance()->Get(m_getKeyText->Text()).value_or("");
    m_getValueText->SetText(value.empty() ? "Empty string" : Format("present, {0} bytes", value.size()));
}

}
