#pragma once

#include "lib/core/Stream.h"
#include "platform/system/Resources.h"

#include <optional>

namespace qor::core {

/// Reads a resource of the module that this code is linked into. A missing one leaves `StreamError::Access`.
class TResStream : public TBaseStream
{
public:
    TResStream(const system::TResourceId& type, const system::TResourceId& name);

    /// A short read leaves the buffer as it is.
    void ReadData(void* buffer, int count) override;
    void WriteData(const void* buffer, int count) override;
    void SeekTo(int position) override;
    void TruncateHere() override;
    int GetSize() override { return m_resData ? static_cast<int>(m_resData->size()) : 0; }
    int GetPosition() override { return m_resPos; }

private:
    std::optional<std::string_view> m_resData;
    int m_resPos = 0;
};

} // namespace qor::core
