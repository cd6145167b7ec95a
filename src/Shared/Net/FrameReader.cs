using static KeelNetClient.BufferUtil;

namespace KeelNetClient;

/// <summary>Cuts the bytes that a link has received into messages.</summary>
/// <param name="atServer">Frames to a server name the service that they are for.</param>
/// <param name="read">Reads the record of a message: its type, the buffer, where the record begins and its length.</param>
/// <param name="receive">Gets each message.</param>
public sealed class FrameReader(bool atServer, Func<int, byte[], int, int, object?> read, Action<NetMessage> receive)
{
    /// <summary>Why the bytes can't be a link's; none as long as all is well.</summary>
    public string? Fault { get; private set; }

    /// <summary>
    /// Reads all frames that are complete. The result is the number of bytes they had, or -1 when the bytes are no frames:
    /// then <see cref="Fault"/> tells why, and the messages before the fault have been handed on.
    /// </summary>
    public int OnRecBytes(byte[] readBuffer, int offset, int length)
    {
        var consumed = 0;
        while (length > 0)
        {
            var start = offset;
            if (!ReadInt(readBuffer, ref offset, ref length, out var magic)) break;
            if (magic != NetCore.MAGIC) return Fail("net error: header error!!!!!!!");
            if (!ReadInt(readBuffer, ref offset, ref length, out var size)) break;
            var header = atServer ? 20 : 16;
            if (size < 0 || size > readBuffer.Length - header) return Fail($"net error: a frame of {size} bytes");

            var handle = 0;
            if (atServer && !ReadInt(readBuffer, ref offset, ref length, out handle)) break;
            if (!ReadInt(readBuffer, ref offset, ref length, out var tag)) break;
            if (!ReadInt(readBuffer, ref offset, ref length, out var session)) break;
            if (length < size) break;

            object? data;
            try
            {
                data = size == 0 ? null : read(tag & NetCore.MSG_TYPE_MASK, readBuffer, offset, size);
            }
            catch (Exception error)
            {
                return Fail($"deserialize error, msgtype: {tag} , exception: {error.Message}");
            }
            offset += size;
            length -= size;
            consumed += offset - start;
            receive(new NetMessage(tag, session, data) { handle = handle });
        }
        return consumed;
    }

    int Fail(string fault)
    {
        Fault = fault;
        return -1;
    }
}
