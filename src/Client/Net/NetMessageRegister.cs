/*
 * Keeps one process-wide serializer between the connections and the game's records, so that the
 * wire format can be chosen at startup. SetupSerializer has to run before the first message with
 * content, while empty messages pass through both directions without it.
 */
namespace KeelNetClient;

/// <summary>Converts records to bytes and back. Must be thread-safe.</summary>
public interface INetMessageSerializer
{
    byte[]? Serialize(int msgType, object data);
    object? Deserialize(int msgType, byte[] bytes, int offset, int length);
}

/// <summary>Holds the serializer that all connections share.</summary>
public sealed class NetMessageRegister
{
    public static NetMessageRegister Instance { get; } = new();

    public INetMessageSerializer? Serializer { get; private set; }

    public void SetupSerializer(INetMessageSerializer serializer) => Serializer = serializer;

    /// <summary>
    /// A null record becomes null instead of bytes, without asking the serializer. Other data needs
    /// a serializer, or this throws a NullReferenceException.
    /// </summary>
    public byte[]? Serialize(int msgType, object? data) => data == null ? null : Serializer!.Serialize(msgType, data);

    /// <summary>
    /// Mirrors Serialize: a body of length 0 yields null, and offset and bytes aren't looked at.
    /// </summary>
    public object? Deserialize(int msgType, byte[] bytes, int offset, int length) =>
        length == 0 ? null : Serializer!.Deserialize(msgType, bytes, offset, length);
}
