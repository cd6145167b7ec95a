namespace KeelNetClient;

/// <summary>How a link connects and how it notices that it is dead. Times are in seconds. Read at each connect.</summary>
public sealed class NetConfig
{
    public string ip = "127.0.0.1";
    public int port = 8888;

    /// <summary>0 is TCP, 1 is KCP, 2 tries KCP first and takes TCP if that fails.</summary>
    public int dpMode;

    public float connectTimeOut = 10;
    public int receiveBufferSize = Frame.MaxLength;
    public bool enableHeartBeat = true;

    /// <summary>After this silence the server is asked for a sign of life.</summary>
    public float heartBeatWhenIdle = 1;

    /// <summary>After this silence the link counts as dead.</summary>
    public float heartBeatTimeOut = 6;
}
