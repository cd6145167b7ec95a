using Common;
using Engine;
using KeelNetExt;

namespace Client;

/// <summary>
/// Puts the game into a state in which any scene or window can be shown by itself: everything that lives as long as the program is there,
/// all tables are read, and a sample player is there. With a server he can be connected too.
/// </summary>
public static class SampleState
{
    const string Services = "Scene/Boot";

    /// <param name="player">The name of a file among the samples; "none" for nobody.</param>
    /// <param name="network">Leads to a server. Without one, what others say is there from the beginning.</param>
    /// <param name="marks">Whether one sees on maps what players don't.</param>
    public static void Begin(string player = "player", TimeProvider? time = null, IDatagramNetwork? network = null, bool marks = false)
    {
        GameApp.SetUp(new GameOptions { Time = time ?? TimeProvider.System, Network = network, ShowMapMarks = marks });
        LanguageManager.Instance.Init();
        // All but the object that enters the lobby.
        Templates.Copy(Services, place: services => services.Find("Start")!.DestroyNow());
        BootTables.Load();
        if (player == "none") return;
        var sample = Load(player);
        MeManager.Instance.Player = sample;
        // The server doesn't tell what he hasn't looked at.
        MeManager.Instance.OnPlayerUpdate += () => MeManager.MainPlayer?.NewCollections = sample.NewCollections;
        if (network != null) return;
        var around = SampleNeighbours.Load();
        ChatManager.Instance.AddMessage(ChatChannelManager.WorldChannel, [.. around.Talk]);
        NoticeManager.Instance.FireShowNotice(around.Notices[0]);
    }

    /// <summary>Connects the player with the server that has let him in. Some frames later he is there.</summary>
    public static void Connect(AAALoginResponse way)
    {
        var me = MeManager.Instance;
        (me.PlayerServerIp, me.PlayerServerPort) = (way.Ip, way.Port);
        (me.PlayerId, me.PlayerCookie) = (way.PlayerId, way.Cookie);
        me.PlayerManagerHandle = way.ManagerHandle;
        ConnectManager.Instance.LinkPlayer();
    }

    public static Player Load(string name) => Complete(new SampleReader().Read<Player>(name));

    /// <summary>Sets what follows from a player's experience and score.</summary>
    internal static Player Complete(Player player)
    {
        player.UpdateLevel();
        player.UpdateRank(scoreUp: true);
        return player;
    }
}
