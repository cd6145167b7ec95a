using Common;
using static KeelNetClient.NetCore;

namespace KeelNetClient;

/// <summary>
/// Detects a server that has stopped responding. Only replies and the server's heartbeats count; pushed messages don't. Runs on the
/// transport's thread.
/// </summary>
public sealed class HeartBeat(IKeelNetClient client, NetConfig config)
{
    long lastReceiveTime, lastPingTime;
    bool hasReceivedMessage, isPinging;

    /// <summary>Restarts the timeout.</summary>
    public void OnReceiveMessage()
    {
        lastReceiveTime = Host.Current.Time.GetTimestamp();
        hasReceivedMessage = true;
        isPinging = false;
    }

    /// <summary>Asks the server for a heartbeat, unless an earlier request is still unanswered.</summary>
    public void Ping()
    {
        if (isPinging) return;
        isPinging = true;
        lastPingTime = Host.Current.Time.GetTimestamp();
        client.Send(S_HEART_BEAT_HANDLE, Tag(NetMessageType.HEART_BEAT, TAG_SOURCE.CONNECTION, TAG_SIGN.NORMAL), 0, null);
    }

    /// <summary>Must be called regularly. Returns true when the server has been silent for too long.</summary>
    public bool DriveOnce()
    {
        if (!config.enableHeartBeat || !client.IsConnected) return false;
        var (time, log) = (Host.Current.Time, Host.Current.Log);
        if (!hasReceivedMessage)
        {
            log.Error("heart beat drive first before onreceive");
            return false;
        }
        var silence = time.GetElapsedTime(lastReceiveTime);
        if (silence.TotalSeconds > config.heartBeatTimeOut)
        {
            var now = time.GetLocalNow().DateTime;
            log.Info($"pass Time:{silence.TotalSeconds} hbt: {config.heartBeatTimeOut}");
            log.Info($"DateNow: {now}");
            log.Info($"lstLT: {now - silence}");
            log.Info($"lstPingDate: {now - time.GetElapsedTime(lastPingTime)}");
            log.Info("心跳测试失败");
            return true;
        }
        if (silence.TotalSeconds > config.heartBeatWhenIdle) Ping();
        return false;
    }
}
