/*
 * Matches responses to the requests of one connection. RPC stores the callback under a fresh call
 * id and sends the request with that id, and ProcessMsg uses the id in the response to find and
 * run the callback. The dictionary has no lock, so the two must not run at the same time.
 */
using Common;
using static KeelNetClient.NetCore;

namespace KeelNetClient;

/// <summary>The pending calls of a connection.</summary>
public sealed class NetRpc(IKeelNetClient client)
{
    /// <summary>
    /// Static, so connections draw from one sequence. Increment returns the new value, so the first
    /// id is built from 2.
    /// </summary>
    static int lastCallId = 1;

    /// <summary>
    /// The value is null if the caller doesn't want the response. The entry is still needed,
    /// because ProcessMsg reports an unknown id as an error.
    /// </summary>
    readonly Dictionary<int, NetCallBack?> pendingCalls = [];

    /// <summary>Returns the next call id of this process.</summary>
    public static int QueryTemp() => Interlocked.Increment(ref lastCallId) % NMD_TEMP | NMD_TEMP;

    public void RPC(int handle, int msgType, object? data, NetCallBack? callback)
    {
        var callId = QueryTemp();
        // Store the callback before sending, so that the response can't arrive before its entry
        // exists.
        pendingCalls[callId] = callback;
        client.Send(handle, Tag(msgType, TAG_SOURCE.CONNECTION, TAG_SIGN.REQUEST), callId, data);
    }

    public void ProcessMsg(NetMessage msg)
    {
        // For a response, type holds the call id. Removing the entry means that a repeated
        // response runs nothing and is logged.
        if (pendingCalls.Remove(msg.type, out var callback)) callback?.Invoke(msg.data, msg.session);
        else Host.Current.Log.Error("rpc session cannot find RpcCall!!!!");
    }
}
