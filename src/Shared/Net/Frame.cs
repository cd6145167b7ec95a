using static KeelNetClient.BufferUtil;

namespace KeelNetClient;

/// <summary>
/// Writes frames: a header of whole numbers and one record. What goes to a server also names the service that it is for.
/// </summary>
public static class Frame
{
    /// <summary>The most bytes that a frame may have, its header included: receivers have no room for more.</summary>
    public const int MaxLength = 65536;

    public static byte[] ToServer(int handle, int tag, int session, byte[]? payload) => Write([handle, tag, session], payload);

    public static byte[] ToClient(int tag, int session, byte[]? payload) => Write([tag, session], payload);

    static byte[] Write(ReadOnlySpan<int> words, byte[]? payload)
    {
        var header = 8 + 4 * words.Length;
        var bytes = new byte[header + (payload?.Length ?? 0)];
        WriteInt(bytes, 0, NetCore.MAGIC);
        WriteInt(bytes, 4, bytes.Length - header);
        for (var i = 0; i < words.Length; i++) WriteInt(bytes, 8 + 4 * i, words[i]);
        payload?.CopyTo(bytes, header);
        return bytes;
    }
}
