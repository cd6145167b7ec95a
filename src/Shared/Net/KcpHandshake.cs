using System.Buffers.Binary;

namespace KeelNetExt;

/// <summary>
/// The datagrams around a KCP conversation, which by itself has no beginning and no end. They start with four zeros, where a
/// conversation has its number.
/// </summary>
readonly record struct KcpHandshake(KcpHandshake.Kind What, ulong Nonce, uint Conversation)
{
    public enum Kind : byte
    {
        /// <summary>The server repeats the nonce and gives the conversation its number.</summary>
        Welcome = 2,
        /// <summary>There is no such conversation, or no longer.</summary>
        Goodbye = 3,
        /// <summary>
        /// A client wants to talk. The nonce is his. Who knocks with a 1 doesn't pack what he says: he hears nothing, and comes over TCP.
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
        bytes[4] = (byte)What;
        BinaryPrimitives.WriteUInt64LittleEndian(bytes.AsSpan(5), Nonce);
        BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(13), Conversation);
        return bytes;
    }
}
