using System.Buffers.Binary;

namespace KeelNetExt;

/// <summary>
/// The datagrams that open and close a KCP conversation, because KCP itself has none for that. They start with four zero bytes, where KCP's
/// own datagrams have the conversation id.
/// </summary>
readonly record struct KcpHandshake(KcpHandshake.Kind Type, ulong Nonce, uint Conversation)
{
    public enum Kind : byte
    {
        /// <summary>The server's answer to a hello: it repeats the nonce and assigns the conversation id.</summary>
        Welcome = 2,
        /// <summary>The conversation has ended, or never existed.</summary>
        Goodbye = 3,
        /// <summary>
        /// A client asks for a conversation and sends a nonce of its choice. Older clients, which don't compress their data, send a 1
        /// instead. They get no answer and fall back to TCP.
        /// </summary>
        Hello = 4,
    }

    const int Length = 17;

    public static bool TryRead(ReadOnlySpan<byte> datagram, out KcpHandshake greeting)
    {
        greeting = default;
        if (datagram.Length != Length || BinaryPrimitives.ReadUInt32LittleEndian(datagram) != 0) return false;
        greeting = new KcpHandshake((Kind)datagram[4], BinaryPrimitives.ReadUInt64LittleEndian(datagram[5..]),
            BinaryPrimitives.ReadUInt32LittleEndian(datagram[13..]));
        return true;
    }

    public byte[] ToBytes()
    {
        var bytes = new byte[Length];
        bytes[4] = (byte)Type;
        BinaryPrimitives.WriteUInt64LittleEndian(bytes.AsSpan(5), Nonce);
        BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(13), Conversation);
        return bytes;
    }
}
