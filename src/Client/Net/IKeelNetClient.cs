using System.Net;

namespace KeelNetClient;

/// <summary>A single connection to a server, which can't be reused once it is destroyed.</summary>
public interface IKeelNetClient
{
    NetMessageQueue MessageQueue { get; }
    bool IsConnected { get; }

    /// <summary>The server's IP address, once it is connected.</summary>
    IPAddress? ServerAddress { get; }

    void Connect(string ip, int port);
    void Disconnect();

    /// <summary>Sends a frame. Thread-safe.</summary>
    void Send(int handle, int msgTagType, int msgSession, object? msgData);

    /// <summary>Passes the received messages to the listener.</summary>
    void Update();

    /// <summary>Ends the connection, after which no more messages are delivered.</summary>
    void Destroy();
}
