using static KeelNetClient.BufferUtil;

namespace KeelNetClient;

/// <summary>
/// Writes frames: a header of integers followed by one serialised record. Frames to a server also name the service that they are for.
/// </summary>
public static class Frame
{
    /// <summary>Maximum size of a frame in bytes, including its header. Receive buffers aren't larger.</summary>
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
