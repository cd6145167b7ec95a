using Base;
using Client;
using Common;
using Engine;

namespace ClientTests.Services;

/// <summary>
/// Data from old versions must stay readable. The folder PlayerData was written by an early version of the game, in which Anna and Ben
/// played. Never create it again: every later version has to open it without losing anything.
/// </summary>
public class PlayerDataTests
{
    const int Pan = 301, Toy = 130, Skin = 4301, Kit = 8000;

    static string Folder => Path.Combine(ContentFolder.Root, "tests", "ClientTests", "PlayerData");

    [Fact]
    public void Players_keep_everything_from_the_old_version()
    {
        using var game = new RunningGame(data: Folder);
        game.LogIn();
        var me = MeManager.MainPlayer!;
        Assert.Equal(("Anna", 40, 2810, 3, 1), (me.Name, me.Exp, me.Money, me.Medal, me.Score));
        Assert.Equal([110, Toy], me.ActiveCharacterIds);
        Assert.Equal(Skin, me.SelectedCharacterSkinId[Toy]);
        Assert.Equal((Kit, 3), (me.GetWeaponKitBySlot(Pan, 0), me.GetKitCount(8003)));

        // The drawing has a line of four pixels, and the photo is orange.
        var (drawing, photo) = (Load(me.SprayFileName!), Load(me.Icon));
        Assert.Equal((16, 4), (drawing.Width, drawing.Pixels.ToArray().Count(pixel => pixel.A > 0)));
        Assert.Equal((128, true), (photo.Width, photo[64, 64] is { R: > 220, G: > 90 and < 130, B: < 50 }));

        var settings = SettingManager.Instance;
        Assert.Equal((0.25f, 0.75f, "en_US"), (settings.Sound, settings.Music, settings.Language));
        Assert.Equal((0, JoystickType.DYNAMIC), (settings.QualityLevel, settings.Joystick));

        int? friend = null;
        OperPlayerGetFriends.DoOperation(me.Id, 0, 10, FriendState.Both, (friends, _) => friend = friends!.FriendsList.Single()!.PlayerId);
        game.Until(() => friend != null, "The friend");
        var ben = game.NewPlayer("ben", File.ReadAllText(Path.Combine(Folder, "accounts", "ben.password"))).LogIn();
        Assert.Equal((friend, "Ben", 1), (ben.Id, ben.Player!.Name, ben.Player.FansCount));
        Assert.Empty(game.Errors);

        Texture Load(string name)
        {
            Texture? loaded = null;
            RemoteImageManager.Instance.GetImage(name, ImageType.Spray, 0, 0, image => loaded = image);
            game.Until(() => loaded != null, name);
            return loaded!;
        }
    }

    /// <summary>Robots had no stars in the old version.</summary>
    [Fact]
    public void Robots_have_stars_so_that_there_is_always_one_to_overtake()
    {
        using var game = new RunningGame(data: Folder);
        var carl = game.NewPlayer("carl").LogIn();
        var top = carl.Get<IntArrayResponse>(ReqType.PLAYER_TOP_GET, new IntRequest { Val = (int)TopType.Rank }).Val;
        var cards = carl.Get<PlayerInfoGetResponse>(ReqType.PLAYER_INFO_GET, new PlayerInfoGetRequest { IdList = [.. top] }).InfoList;
        var robots = top.Select(id => cards[id]!).Where(card => card.Score > 1).ToList();
        Assert.Equal([54, 49, 45, 40, 36, 31, 27, 22, 18, 14, 11, 8, 6, 4, 2], robots.Select(robot => robot.Score));
        Assert.Equal((12, 1, 7), (robots[0].Rank, robots[^1].Rank, robots.Count(robot => robot.Male)));
        // Carl has no name yet, so he isn't ranked.
        Assert.DoesNotContain(carl.Id, top);
    }
}
