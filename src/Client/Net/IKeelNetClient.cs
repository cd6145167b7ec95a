namespace KeelNetClient;

/// <summary>One connection to a server, from its making to its end.</summary>
public interface IKeelNetClient
{
    NetMessageQueue MessageQueue { get; }
    bool IsConnected { get; }
    void Connect(string ip, int port);
    void Disconnect();

    /// <summary>Sends a frame. Safe on every thread.</summary>
    void Send(int handle, int msgTagType, int msgSession, object? msgData);

    /// <summary>Hands on what has arrived.</summary>
    void Update();

    /// <summary>Ends the connection; nothing more comes from it.</summary>
    void Destroy();
}
