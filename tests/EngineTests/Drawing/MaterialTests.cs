using System.Numerics;
using Base;
using Engine;

namespace EngineTests.Drawing;

public class MaterialTests : EngineTest
{
    [Fact]
    public void Every_material_of_the_content_names_a_shader_that_exists()
    {
        Resources.Files = ContentFiles.Shipped;
        var folder = Path.Combine(Resources.Files.Root, "Bundles", "Material");
        foreach (var file in Directory.EnumerateFiles(folder, "*.xml", SearchOption.AllDirectories))
        {
            var material = Resources.Find<Material>(Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/'));
            Assert.NotNull(Shaders.Find(material!.ShaderName));
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void Values_are_read_copied_and_moved_by_name()
    {
        File.WriteAllText(Path.Combine(Directory.CreateDirectory(Path.Combine(Resources.Files.Root, "Bundles", "Material")).FullName, "Ice.xml"), """
            <Material shader="Game/Transparent">
              <Colour name="_Color" value="#FF0000"/> <Float name="_Amount" value="0.5"/> <Vector name="_MapRect" value="1 2 3 4"/>
            </Material>
            """);
        var copy = new Material(Resources.Find<Material>("Ice")!);
        Assert.Equal((new Colour(1, 0, 0), 0.5f, new Vector4(1, 2, 3, 4)), (copy.GetColour("_Color"), copy.GetFloat("_Amount"), copy.GetVector("_MapRect")));
        Assert.Null(copy.MainTexture);

        copy.SetTextureOffset("_MainTex", new(0.25f, 0));
        copy.MainTexture = Texture.White;
        Assert.Equal((new Vector2(0.25f, 0), Vector2.One), (copy.GetTextureOffset("_MainTex"), copy.GetTextureScale("_MainTex")));
    }
}
