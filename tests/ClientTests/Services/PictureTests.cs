using System.Buffers.Binary;
using System.IO.Compression;
using Client;
using Common;
using Engine;

namespace ClientTests.Services;

/// <summary>Images that players have made are stored on the practice server and loaded by others.</summary>
public sealed class PictureTests : IDisposable
{
    readonly RunningGame game = new();
    readonly List<string> log = [];

    public PictureTests() => game.LogIn();
    public void Dispose() => game.Dispose();

    static RemoteImageManager Images => RemoteImageManager.Instance;
    static byte[] CreatePng(string colour, int size = 4)
    {
        var texture = new Texture(size, size);
        texture.Fill(0, 0, size, size, Base.Colour.Parse(colour));
        return texture.ToPng();
    }

    string Upload(byte[] file, string? name = null, ImageType type = ImageType.Spray)
    {
        Images.UploadImage(file, type, name, stored => name = stored, () => log.Add("refused"));
        game.Run(1);
        return name!;
    }

    Texture? Load(string name, int size = 0)
    {
        Texture? loaded = null;
        Images.GetImage(name, ImageType.Spray, size, size, texture => loaded = texture);
        game.Run(1);
        return loaded;
    }

    [Fact]
    public void An_image_can_be_stored_loaded_replaced_in_every_size_and_deleted()
    {
        var name = Upload(CreatePng("#FF0000"));
        Assert.Equal(MeManager.MainPlayer!.Id, PictureName.GetOwnerId(name));
        // The player can continue while images are loading.
        Images.GetImage(name, ImageType.Spray, 0, 0, static _ => { });
        Assert.False(UserOperateBlockManager.Instance.Block);
        game.Run(1);
        var (original, large) = (Load(name)!, Load(name, 16)!);
        Assert.Equal((4, 16, false), (original.Width, large.Width, original.Smooth));
        Assert.Same(original, Load(name));

        Upload(CreatePng("#00FF00"), name);
        Assert.Equal([new Pixel(0, 255, 0), new Pixel(0, 255, 0)], [Load(name)![0, 0], Load(name, 16)![0, 0]]);

        Images.DeleteImage(name, () => log.Add("deleted"));
        game.Run(1);
        Assert.Equal(["deleted"], log);
        Assert.Null(Load(name));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Names_and_files_that_are_not_valid_player_images_are_refused()
    {
        var mine = MeManager.MainPlayer!.Id;
        Assert.Null(Load("remote_../../server.db"));
        Assert.Null(Load($"remote_1_0v1_{mine}_1_260802153000.png/../x.png"));
        Upload(CreatePng("#FF0000"), $"remote_1_0v1_{mine + 1}_1_260802153000.png");
        Upload([1, 2, 3], $"remote_1_0v1_{mine}_1_260802153000.png");
        Upload(CreatePng("#FF0000", 100));
        Assert.Equal(["refused", "refused", "refused"], log);
    }

    [Fact]
    public void A_file_with_more_or_less_data_than_its_header_says_is_no_valid_image()
    {
        var drawing = CreatePng("#FF0000", 16);
        var photo = new Texture(128, 128).ToJpeg();
        Assert.True(PictureFile.IsValid(drawing, 16) && PictureFile.IsValid(photo, 128));
        Assert.False(PictureFile.IsValid(drawing, 15) || PictureFile.IsValid(photo, 127));
        Assert.False(PictureFile.IsValid(drawing[..^20], 16) || PictureFile.IsValid(photo[..^20], 128));

        // The header promises more data than there is. The file was stored before the server checked files so strictly.
        var name = $"remote_1_0v1_{MeManager.MainPlayer!.Id}_1_260802153000.png";
        game.Server.Add(name, [0xFF, 0xD8, 0xFF, 0xE0, 0xFF, 0xFF, .. new byte[10]]);
        Assert.Null(Load(name));
        Assert.Contains(name, game.Errors[^1]);

        // Both files would keep a decoder busy: a drawing whose pixels unpack to 50 MB, and a photo that consists of 5,000 scans.
        using var packed = new MemoryStream();
        using (var pack = new ZLibStream(packed, CompressionLevel.Fastest, leaveOpen: true)) pack.Write(new byte[50_000_000]);
        Assert.False(PictureFile.IsValid(WithPixelData(packed.ToArray()), 16));
        byte[] scan = [0xFF, 0xDA, 0, 8, 1, 1, 0, 1, 63, 0];
        Assert.False(PictureFile.IsValid([.. photo[..^2], .. Enumerable.Repeat(scan, 5000).SelectMany(part => part), .. photo[^2..]], 128));

        // Decoders skip a second FF. A check that took it for a segment type would miss the real size and find a smaller, false one.
        var large = new Texture(256, 256).ToJpeg();
        var size = large.AsSpan().IndexOf((ReadOnlySpan<byte>)[0xFF, 0xC0, 0, 17]);
        byte[] hidden = [.. large[..size], 0xFF, .. large[size..]];
        var padding = new byte[size + 2 + 0xC000 - hidden.Length];
        byte[] small = [0xFF, 0xC0, 0, 17, 8, 0, 64, 0, 64, .. new byte[10], 0xFF, 0xD9];
        Assert.False(PictureFile.IsValid([.. hidden, .. padding, .. small], 128));

        // This one was compressed with a preset dictionary that nobody has.
        Assert.False(PictureFile.IsValid(WithPixelData([0x78, 0xBB, .. packed.ToArray()[2..]]), 16));

        byte[] WithPixelData(byte[] pixelData)
        {
            var length = new byte[4];
            BinaryPrimitives.WriteInt32BigEndian(length, pixelData.Length);
            return [.. drawing[..33], .. length, .. "IDAT"u8, .. pixelData, 0, 0, 0, 0, .. drawing[^12..]];
        }
    }

    [Fact]
    public void A_lost_answer_does_not_block_the_uploads_after_it()
    {
        game.Network.IsDown = true;
        foreach (var colour in (string[])["#FF0000", "#00FF00", "#0000FF"])
            Images.UploadImage(CreatePng(colour), ImageType.Spray, null, _ => log.Add("stored"), () => log.Add("refused"));
        game.Run(7);
        game.Network.IsDown = false;
        game.Until(() => log.Count == 3, "The third result");
        Assert.Equal(["refused", "stored", "stored"], log);
        game.Run(2);
        Assert.NotNull(Load(Upload(CreatePng("#FF0000"))));
    }

    [Fact]
    public void After_a_change_of_server_images_come_from_the_store_of_the_new_server()
    {
        var name = Upload(CreatePng("#FF0000"));
        var server = ChannelManager.Instance.CurrentServer;
        Assert.NotNull(Load(name, 8));
        ChangeServer(server with { uploadURL = "http://127.0.0.1:1", bucket = "images" });
        Assert.Null(Load(name, 16));
        ChangeServer(server);
        game.Until(() => Load(name, 16) != null, "The image");

        void ChangeServer(ServerConfig newServer)
        {
            DeviceManager.Instance.Logout();
            ChannelManager.Instance.CurrentServer = newServer;
            game.LogIn();
        }
    }

    [Fact]
    public void Sprays_of_others_are_released_after_the_match_and_own_ones_are_kept()
    {
        var mine = Upload(CreatePng("#FF0000"));
        var bens = $"remote_1_0v1_{MeManager.MainPlayer!.Id + 1}_1_260802153000.png";
        game.Server.Add(bens, CreatePng("#00FF00"));
        game.Play(10);
        var (own, his) = (Load(mine), Load(bens));
        Assert.Equal((own, his), (Load(mine), Load(bens)));
        game.Server.Win(MeManager.MainPlayer.Id);
        game.CloseResult();
        Assert.Same(own, Load(mine));
        Assert.NotSame(his, Load(bens));
    }

    [Fact]
    public void An_icon_shows_the_image_that_was_requested_last()
    {
        var icon = new SceneObject("icon");
        icon.Add<RawImage>();
        icon.Add<RemoteIcon>().myIcon = icon.Get<RawImage>()!;
        var name = Upload(CreatePng("#FF0000"));
        icon.Get<RemoteIcon>()!.Init(name);
        icon.Get<RemoteIcon>()!.Init("PlayerIcon/pi1");
        game.Run(1);
        Assert.EndsWith("PlayerIcon/pi1", icon.Get<RawImage>()!.Texture!.Name);
        icon.Get<RemoteIcon>()!.Init(name);
        Assert.Equal(4, icon.Get<RawImage>()!.Texture!.Width);

        // List rows are reused. A player who has deleted the photo must not get that of the player who was shown there before.
        icon.Get<RemoteIcon>()!.Init("remote_1_0v1_987654_1_260802153000.png");
        Assert.Null(icon.Get<RawImage>()!.Texture);
    }
}
