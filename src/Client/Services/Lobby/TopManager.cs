using Common;
using Engine;

namespace Client;

/// <summary>Loads leaderboards and caches them while their window is open.</summary>
public sealed class TopManager : Component
{
    readonly Dictionary<TopType, List<int>> myTopDict = [];
    readonly Dictionary<int, PlayerBriefInfo> myInfoDict = [];

    public static TopManager Instance { get; private set; } = null!;

    protected override void WhenCreated() => Instance = this;

    /// <summary>Passes the players of a leaderboard to the callback, in order. If the request fails, the callback isn't called.</summary>
    public void GetTop(TopType topType, Action<List<PlayerBriefInfo>> callback)
    {
        if (myTopDict.TryGetValue(topType, out var ids))
        {
            GetPlayerBriefList(ids, callback);
            return;
        }
        OperPlayerTopGet.DoOperation(topType, (reply, _) =>
        {
            myTopDict[topType] = reply!.Val;
            GetPlayerBriefList(reply.Val, callback);
        });
    }

    /// <summary>Passes information about players to the callback, in the given order. Unknown players are left out.</summary>
    public void GetPlayerBriefList(List<int> list, Action<List<PlayerBriefInfo>> callback)
    {
        var missingIds = GetQueryList(list);
        if (missingIds.Count == 0)
        {
            Deliver("TopManager1");
            return;
        }
        OperPlayerGetInfo.DoOperation(missingIds, infos =>
        {
            foreach (var info in infos) myInfoDict[info.Id] = info;
            Deliver("TopManager2");
        }, quiet: true);

        void Deliver(string tag)
        {
            List<PlayerBriefInfo> found = [.. list.Where(myInfoDict.ContainsKey).Select(id => myInfoDict[id])];
            Loop.Log.Info($"{tag}:{string.Concat(found.Select(info => $"{info.Id},"))}");
            Loop.Log.Info($"{tag}:{string.Concat(list.Select(id => $"{id},"))}");
            callback(found);
        }
    }

    /// <summary>Returns the players that aren't cached yet.</summary>
    public List<int> GetQueryList(List<int> list) => list.FindAll(id => !myInfoDict.ContainsKey(id));

    /// <summary>Clears the cache, so that everything is loaded again.</summary>
    public void MarkAsDirty()
    {
        myTopDict.Clear();
        myInfoDict.Clear();
    }
}
