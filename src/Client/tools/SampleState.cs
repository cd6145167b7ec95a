using Common;
using Engine;

namespace Client;

/// <summary>
/// Puts the game into a state in which any scene or window can be shown by itself: everything that lives as long as the program is there,
/// all tables are read, and a sample player is logged in, with no server behind him.
/// </summary>
public static class SampleState
{
    const string Services = "Scene/Boot";

    /// <param name="player">The name of a file among the samples; "none" for nobody.</param>
    public static void Begin(string player = "player", TimeProvider? time = null)
    {
        GameApp.SetUp(new GameOptions { Time = time ?? TimeProvider.System });
        LanguageManager.Instance.Init();
        // All but the object that enters the lobby.
        Templates.Copy(Services, place: services => services.Find("Start")!.DestroyNow());
        BootTables.Load();
        if (player == "none") return;
        MeManager.Instance.Player = Load(player);
        var talk = new SampleReader().Read<Talk>("talk");
        ChatManager.Instance.AddMessage(ChatChannelManager.WorldChannel, [.. talk.Messages]);
        NoticeManager.Instance.FireShowNotice(new Notice { Content = talk.Notice });
    }

    sealed record Talk(List<ChatMessageInfo> Messages, string Notice);

    /// <summary>The player of a file. Level and rank follow from what he has.</summary>
    public static Player Load(string name)
    {
        var player = new SampleReader().Read<Player>(name);
        player.UpdateLevel();
        player.UpdateRank(scoreUp: true);
        return player;
    }
}
