namespace Client;

/// <summary>The servers that push messages.</summary>
public enum MessageSource { Player, Game }

/// <summary>
/// Marks the class that handles a type of pushed message in its <c>OnMessage</c> method. Unless that method is static, one instance of the
/// class is created.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class MessageHandlerAttribute(MessageSource source, int msgType) : Attribute
{
    public MessageSource Source => source;
    public int MsgType => msgType;
}
