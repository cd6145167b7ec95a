using System.Text.Json;
using System.Text.Json.Serialization;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Puts the game into a state in which any scene or window can be shown by itself: everything that lives as long as the program is there,
/// all tables are read, and a sample player is logged in, with no server behind him.
/// </summary>
public static class SampleState
{
    const string Services = "Scene/Boot", Folder = "Samples/";

    static readonly JsonSerializerOptions json = new()
    {
        IncludeFields = true, AllowTrailingCommas = true, ReadCommentHandling = JsonCommentHandling.Skip, Converters = { new JsonStringEnumConverter() },
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    };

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
        var talk = Read<Talk>("talk");
        ChatManager.Instance.AddMessage(ChatChannelManager.WorldChannel, [.. talk.Messages]);
        NoticeManager.Instance.FireShowNotice(new Notice { Content = talk.Notice });
    }

    sealed record Talk(List<ChatMessageInfo> Messages, string Notice);

    /// <summary>The player of a file. Level and rank follow from what he has.</summary>
    public static Player Load(string name)
    {
        var player = Read<Player>(name);
        player.UpdateLevel();
        player.UpdateRank(scoreUp: true);
        return player;
    }

    internal static T Read<T>(string name)
    {
        var text = ContentFiles.Shipped.ReadText(Folder + name) ?? throw new FileNotFoundException($"There is no sample {name} in {Folder}.");
        return JsonSerializer.Deserialize<T>(text, json)!;
    }
}
