using static KeelNetClient.BufferUtil;

namespace KeelNetClient;

/// <summary>Splits the bytes that a connection has received into messages.</summary>
/// <param name="atServer">Whether this is the server's side, where each frame also names the service that it is for.</param>
/// <param name="read">Deserialises a message's record from its type, the buffer, the record's offset and its length.</param>
/// <param name="receive">Called with each message.</param>
public sealed class FrameReader(bool atServer, Func<int, byte[], int, int, object?> read, Action<NetMessage> receive)
{
    /// <summary>Why the received bytes are invalid; null while there is no error.</summary>
    public string? Fault { get; private set; }

    /// <summary>
    /// Reads all complete frames and returns the number of bytes consumed, or -1 if the bytes are invalid. In that case <see cref="Fault"/>
    /// says why, and the messages before the error have already been delivered.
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
            if (size < 0 || size > readBuffer.Length - header) return Fail($"net error: invalid frame length {size}");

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
