namespace KeelNetClient;

/// <summary>Settings for opening a connection and for detecting a dead one. Times are in seconds.</summary>
public sealed class NetConfig
{
    public string ip = "127.0.0.1";
    public int port = 8888;

    /// <summary>0 is TCP, 1 is KCP, 2 tries KCP first and falls back to TCP.</summary>
    public int dpMode;

    public float connectTimeOut = 10;
    public int receiveBufferSize = Frame.MaxLength;
    public bool enableHeartBeat = true;

    /// <summary>How long the server may be silent before the client asks for a heartbeat.</summary>
    public float heartBeatWhenIdle = 1;

    /// <summary>How long the server may be silent before the connection counts as lost.</summary>
    public float heartBeatTimeOut = 6;
}
