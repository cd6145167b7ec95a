/*
 * Checks the limits on saving, loading and registering pictures, and that a slow disk read holds
 * up only the player who asked for it. The limit tests send requests in a simulated `TestWorld`
 * and count the replies with code 0. The disk test needs real waiting, so it starts a server on a
 * TCP port and blocks one read with a named pipe. All of them build picture names with
 * `GetPictureName`, where only the last two digits tell one player's pictures of a type apart.
 */
using System.Diagnostics;
using Base;
using Common;
using KeelNetExt;
using Server;

namespace ServerTests;

/// <summary>Limits on pictures that hold even for modified clients.</summary>
public class PictureLimitTests
{
    static readonly byte[] drawing = ContentFiles.Shipped.ReadBytes("Bundles/Image/Spray/2001")!;

    [Fact]
    public void Saving_pictures_and_guessing_their_names_is_limited_even_across_logins()
    {
        using var world = new TestWorld();
        var (anna, ben) = (world.NewPlayer("anna").LogIn(), world.NewPlayer("ben").LogIn());
        // Of the names 0 to 29, the first 20 are saved and the rest refused, so 19 is the newest
        // picture and the one left on disk.
        Assert.Equal(20, Enumerable.Range(0, 30).Count(second => Save(second) == 0));
        anna.LogIn();
        Assert.Equal(ErrCode.PLAYER_MESSAGE_COOL_DOWN, Save(1));
        // Unregistered pictures were deleted to make room for the next ones.
        Assert.Single(Directory.GetFiles(Path.Combine(world.DataFolder, "pictures", $"{anna.Id}")));

        Assert.Equal(0, Load(19));
        // Asking for a registered picture doesn't count as guessing, even if its file is gone.
        var spray = new PlayerUploadImageRequest { FileName = Name(50), ImageType = ImageType.Spray, Colors = [] };
        Assert.Equal(0, anna.Do(ReqType.PLAYER_UPLOAD_IMAGE, spray));
        // These 30 failures exceed the number of wrong guesses allowed below, yet the next loop
        // still gets its full allowance.
        for (var i = 0; i < 30; i++) Assert.Equal(ErrCode.PLAYER_IMAGE_OUT_OF_RANGE, Load(50));
        // Names 20 to 39 were never stored, so these are 20 real guesses. They use up Ben's
        // allowance, and then even the existing picture 19 is refused, despite his new login.
        for (var second = 20; second < 40; second++) Assert.Equal(ErrCode.PLAYER_IMAGE_OUT_OF_RANGE, Load(second));
        ben.LogIn();
        Assert.Equal(ErrCode.PLAYER_MESSAGE_COOL_DOWN, Load(19));
        world.Run(60);
        Assert.Equal(0, Load(19));
        Assert.Equal(0, Save(1));

        string Name(int second) => GetPictureName(anna, ImageType.Spray, second);
        int Save(int second) => anna.Do(ReqType.PICTURE_SAVE, new PictureSaveRequest { Name = Name(second), File = drawing });
        int Load(int second) => ben.Do(ReqType.PICTURE_LOAD, new StringRequest { Val = Name(second) });
    }

    [Fact]
    public void Players_do_not_wait_while_the_disk_reads_another_players_picture()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Only Unix systems have named pipes that look like files.");
        var folder = Directory.CreateTempSubdirectory("tumblix");
        // Server and runner are disposed at the end of this block, before their folder is deleted.
        using (var server = PracticeServer.Start(new ServerOptions { DataFolder = folder.FullName, Port = 0, Log = new Log(null) }))
        using (var runner = new Runner(new TcpTransport(TimeProvider.System)))
        {
            var (anna, ben) = (NewPlayer("anna"), NewPlayer("ben"));
            // A pipe keeps its reader waiting until something is written, like a disk that has to start first.
            var name = GetPictureName(anna, ImageType.Spray, 0);
            var pipe = Path.Combine(folder.CreateSubdirectory($"pictures/{anna.Id}").FullName, name);
            Process.Start("mkfifo", [pipe]).WaitForExit();
            PictureResponse? picture = null;
            anna.Send(anna.Handle, ReqType.PICTURE_LOAD, new StringRequest { Val = name }, (reply, _) => picture = reply as PictureResponse);
            try
            {
                // Sends Anna's request before Ben's ping. Ben must get his reply while hers is
                // still open.
                anna.Update();
                Assert.Equal(0, ben.Do(ReqType.PLAYER_PING));
                Assert.Null(picture);
            }
            finally
            {
                // Runs even if an assertion fails, because the blocked read ends only when
                // something is written to the pipe.
                File.WriteAllBytes(pipe, drawing);
            }
            anna.Until(() => picture != null);
            Assert.Equal(drawing, picture!.File);

            TestPlayer NewPlayer(string userName)
            {
                // The waiting callback refers to the player, so the variable has to exist before
                // the constructor is called.
                TestPlayer player = null!;
                player = new TestPlayer(userName, server.Address.Port, runner, () =>
                {
                    Thread.Sleep(5);
                    player.Update();
                });
                return player.LogIn();
            }
        }
        folder.Delete(recursive: true);
    }

    /// <summary>
    /// The second is padded to two digits, so 5 gives a name that ends in "05.png".
    /// </summary>
    static string GetPictureName(TestPlayer owner, ImageType type, int second) =>
        $"remote_1_0v1_{owner.Id}_{(int)type}_2608021530{second:00}.png";

    [Fact]
    public void Players_have_room_for_four_sprays_and_seven_photos()
    {
        using var world = new TestWorld();
        var anna = world.NewPlayer("anna").LogIn();
        // One of the four sprays comes with the game.
        Assert.Equal((3, 7), (CountUploads(ImageType.Spray), CountUploads(ImageType.Photo)));

        // Tries nine different names, more than either limit, and counts those accepted.
        int CountUploads(ImageType type) => Enumerable.Range(0, 9).Count(second => anna.Do(ReqType.PLAYER_UPLOAD_IMAGE,
            new PlayerUploadImageRequest { FileName = GetPictureName(anna, type, second), ImageType = type, Colors = [] }) == 0);
    }
}
