/*
 * Writes a picture and a proxy template to the resource folder, then loads the picture by both
 * names.
 */
using Client;
using Engine;

namespace ClientTests.Services;

public class SpriteAtlasTests : EngineTest
{
    [Fact]
    public void Sprites_are_found_by_their_folder_or_their_atlas()
    {
        ComponentCatalogue.Add(typeof(SpriteProxy).Assembly);
        var folder = Directory.CreateDirectory(Path.Combine(Resources.Files.Root, "Bundles", "Image", "fruit"));
        File.WriteAllBytes(Path.Combine(folder.FullName, "pear.png"), new Texture(3, 2).ToPng());
        Write("SpriteProxy/basket", "<Object> <SpriteProxy sprites='fruit/pear'/> </Object>");

        Assert.Equal(3, ResourceManager.LoadSprite("fruit/pear")?.Texture.Width);
        // The proxy "basket" lists fruit/pear, so its pear is the same picture, 3 wide.
        Assert.Equal(3, ResourceManager.LoadSprite("basket/pear")?.Texture.Width);
        // Unknown names, a missing sprite name and surplus parts give null without logging an
        // error.
        Assert.All(["basket/plum", "basket", "other/pear", "basket/pear/x"], name => Assert.Null(ResourceManager.LoadSprite(name)));
        Assert.Empty(Errors);
    }
}
