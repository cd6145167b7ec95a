using Common;
using Engine;
using KeelNetExt;

namespace Client;

/// <summary>
/// Prepares the game so that any scene or window can be shown on its own: the permanent services exist, all tables are loaded, and a sample
/// player is logged in. With a server, the player can also be connected.
/// </summary>
public static class SampleState
{
    const string Services = "Scene/Boot";

    /// <param name="player">The name of a sample file, or "none" for no player.</param>
    /// <param name="network">The network to connect through. If null, sample chat messages and a sample notice are shown.</param>
    /// <param name="showMarks">Whether to show the map editor's markers.</param>
    public static void Begin(string player = "player", TimeProvider? time = null, IDatagramNetwork? network = null, bool showMarks = false)
    {
        GameApp.SetUp(new GameOptions { Time = time ?? TimeProvider.System, Network = network, ShowMapMarks = showMarks });
        LanguageManager.Instance.Init();
        // Remove the Start object, which would enter the lobby.
        Templates.Copy(Services, prepare: services => services.Find("Start")!.DestroyNow());
        BootTables.Load();
        if (player == "none") return;
        var sample = Load(player);
        MeManager.Instance.Player = sample;
        // Keep the sample's new items, because the server doesn't know which ones the player has looked at.
        MeManager.Instance.OnPlayerUpdate += () => MeManager.MainPlayer?.NewCollections = sample.NewCollections;
        if (network != null) return;
        var neighbours = SampleNeighbours.Load();
        ChatManager.Instance.AddMessage(ChatChannelManager.WorldChannel, [.. neighbours.Talk]);
        NoticeManager.Instance.FireShowNotice(neighbours.Notices[0]);
    }

    /// <summary>Connects the player to the server that has accepted the login. This takes a few frames.</summary>
    public static void Connect(AAALoginResponse login)
    {
        var me = MeManager.Instance;
        (me.PlayerServerIp, me.PlayerServerPort) = (login.Ip, login.Port);
        (me.PlayerId, me.PlayerCookie) = (login.PlayerId, login.Cookie);
        me.PlayerManagerHandle = login.ManagerHandle;
        ConnectManager.Instance.LinkPlayer();
    }

    public static Player Load(string name) => SetDerivedValues(new SampleReader().Read<Player>(name));

    /// <summary>Sets the values that depend on a player's experience and score.</summary>
    internal static Player SetDerivedValues(Player player)
    {
        player.UpdateLevel();
        player.UpdateRank(scoreUp: true);
        return player;
    }
}
