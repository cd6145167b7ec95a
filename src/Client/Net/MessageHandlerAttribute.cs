namespace Client;

/// <summary>The servers that push messages.</summary>
public enum MessageSource { Player, Game }

/// <summary>
/// Marks the class that handles a pushed message. Its <c>OnMessage</c> gets the message; if that is no static method, one object of the
/// class is made for it.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class MessageHandlerAttribute(MessageSource source, int msgType) : Attribute
{
    public MessageSource Source => source;
    public int MsgType => msgType;
}
