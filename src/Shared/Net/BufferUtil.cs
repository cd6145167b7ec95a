using System.Buffers.Binary;

namespace KeelNetClient;

/// <summary>The words of a frame's header: four bytes, the lowest first.</summary>
public static class BufferUtil
{
    public static void WriteInt(byte[] buffer, int offset, int value) =>
        BinaryPrimitives.WriteInt32LittleEndian(buffer.AsSpan(offset), value);

    /// <summary>Reads a word and moves past it; with fewer than four bytes left nothing changes.</summary>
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
