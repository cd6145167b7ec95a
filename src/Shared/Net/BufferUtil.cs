using System.Buffers.Binary;

namespace KeelNetClient;

/// <summary>Reads and writes the integers of a frame's header: 32 bits, little-endian.</summary>
public static class BufferUtil
{
    public static void WriteInt(byte[] buffer, int offset, int value) =>
        BinaryPrimitives.WriteInt32LittleEndian(buffer.AsSpan(offset), value);

    /// <summary>Reads an integer and advances past it. Returns false, without advancing, if fewer than four bytes are left.</summary>
    public static bool ReadInt(byte[] buffer, ref int curOffset, ref int curLen, out int value)
    {
        value = 0;
        if (curLen < 4) return false;
        value = BinaryPrimitives.ReadInt32LittleEndian(buffer.AsSpan(curOffset));
        curOffset += 4;
        curLen -= 4;
        return true;
    }
}
