/*
 * Plays a video made of four coloured tiles in one image and reads from the colour which frame is
 * shown.
 */
using Engine;

namespace EngineTests;

public class VideoTests : EngineTest
{
    [Fact]
    public void A_video_shows_its_frames_in_turn_and_starts_again()
    {
        var sheet = new Texture(4, 4);
        // Each 2 x 2 tile has its frame number as red: 0 and 1 at y = 2, then 2 and 3 at y = 0.
        for (var i = 0; i < 4; i++) sheet.Fill(i % 2 * 2, 2 - i / 2 * 2, 2, 2, new Pixel((byte)i, 0, 0));
        var images = Directory.CreateDirectory(Path.Combine(Resources.Files.Root, "Bundles", "Image"));
        File.WriteAllBytes(Path.Combine(images.FullName, "sheet.png"), sheet.ToPng());
        Write("Video/film", "<Video sheet='sheet' columns='2' rows='2' rate='10'/>");
        Write("Screen", "<Object><VideoPlayer clip='film' repeats='true'/></Object>");
        var player = Templates.Copy("Screen")!.Get<VideoPlayer>()!;
        player.Prepared += player.Play;
        player.Prepare();
        var frames = new List<int>();
        for (var i = 0; i < 6; i++)
        {
            // Slightly longer than the 0.1 seconds of a frame, so rounding can't hold a frame
            // back.
            Loop.Step(0.1001);
            frames.Add(player.Picture![0, 1].R);
        }
        Assert.Equal([1, 2, 3, 0, 1, 2], frames);
        player.Enabled = false;
        Assert.False(player.IsPlaying);
        Assert.Empty(Errors);
    }
}
