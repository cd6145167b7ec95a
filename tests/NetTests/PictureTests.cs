/*
 * Players save, load and register pictures until they are refused, and the answers of 0 are
 * counted. What is used up belongs to the player and not to his login: after each new login the
 * next request must still be refused. Only when a minute has passed on the world's clock do saving
 * and loading work again.
 */
using Base;
using Common;

namespace NetTests;

/// <summary>Who asks for pictures with a client of his own.</summary>
public class PictureTests
{
    static readonly byte[] drawing = ContentFiles.Shipped.ReadBytes("Bundles/Image/Spray/2001")!;

    [Fact]
    public void Nobody_saves_without_end_or_finds_photos_by_trying_names_and_a_new_login_does_not_help()
    {
        using var world = new TestWorld();
        var (anna, ben) = (world.NewPlayer("anna").LogIn(), world.NewPlayer("ben").LogIn());
        // The names end in 00 to 29, so each is another picture and no repeat of the last.
        Assert.Equal(20, Enumerable.Range(0, 30).Count(second => Save(second) == 0));
        anna.LogIn();
        Assert.Equal(ErrCode.PLAYER_MESSAGE_COOL_DOWN, Save(1));
        // Those that she hasn't registered have made room.
        Assert.Single(Directory.GetFiles(Path.Combine(world.DataFolder, "pictures", $"{anna.Id}")));

        // The last name that was accepted, and so the one file that is left.
        Assert.Equal(0, Find(19));
        // A name that others are shown isn't guessed, though its file is gone.
        var spray = new PlayerUploadImageRequest { FileName = Name(50), ImageType = ImageType.Spray, Colors = [] };
        Assert.Equal(0, anna.Do(ReqType.PLAYER_UPLOAD_IMAGE, spray));
        for (var i = 0; i < 30; i++) Assert.Equal(ErrCode.PLAYER_IMAGE_OUT_OF_RANGE, Find(50));
        // Twenty wrong names, 20 to 39, use up Ben's guesses. Had the thirty tries before counted,
        // the cool-down would be answered here already.
        for (var second = 20; second < 40; second++) Assert.Equal(ErrCode.PLAYER_IMAGE_OUT_OF_RANGE, Find(second));
        ben.LogIn();
        Assert.Equal(ErrCode.PLAYER_MESSAGE_COOL_DOWN, Find(19));
        world.Run(60);
        Assert.Equal(0, Find(19));
        Assert.Equal(0, Save(1));

        string Name(int second) => NameOf(anna, ImageType.Spray, second);
        int Save(int second) => anna.Do(ReqType.PICTURE_SAVE, new PictureSaveRequest { Name = Name(second), File = drawing });
        int Find(int second) => ben.Do(ReqType.PICTURE_LOAD, new StringRequest { Val = Name(second) });
    }

    static string NameOf(LinkPlayer owner, ImageType type, int second) => $"remote_1_0v1_{owner.Id}_{(int)type}_2608021530{second:00}.png";

    [Fact]
    public void Everybody_has_room_for_four_sprays_and_seven_photos()
    {
        using var world = new TestWorld();
        var anna = world.NewPlayer("anna").LogIn();
        // One spray is the game's.
        Assert.Equal((3, 7), (Uploads(ImageType.Spray), Uploads(ImageType.Photo)));

        // Nine different names of each kind are more than there is room for, so the count of
        // accepted ones is the limit.
        int Uploads(ImageType type) => Enumerable.Range(0, 9).Count(second => anna.Do(ReqType.PLAYER_UPLOAD_IMAGE,
            new PlayerUploadImageRequest { FileName = NameOf(anna, type, second), ImageType = type, Colors = [] }) == 0);
    }
}
