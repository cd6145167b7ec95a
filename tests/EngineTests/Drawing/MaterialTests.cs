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
            var name = Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/');
            Assert.NotNull(Shaders.Find(Resources.Find<Material>(name)!.ShaderName));
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void Values_are_read_copied_and_changed_by_name()
    {
        Write("Material/Ice", """
            <Material shader="Game/Transparent">
              <Colour name="_Color" value="#FF0000"/> <Float name="_Amount" value="0.5"/> <Vector name="_MapRect" value="1 2 3 4"/>
            </Material>
            """);
        var copy = new Material(Resources.Find<Material>("Ice")!);
        Assert.Equal(new Colour(1, 0, 0), copy.GetColour("_Color"));
        Assert.Equal(0.5f, copy.GetFloat("_Amount"));
        Assert.Equal(new Vector4(1, 2, 3, 4), copy.GetVector("_MapRect"));
        Assert.Null(copy.MainTexture);

        copy.SetTextureOffset("_MainTex", new(0.25f, 0));
        copy.MainTexture = Texture.White;
        Assert.Equal(new Vector2(0.25f, 0), copy.GetTextureOffset("_MainTex"));
        Assert.Equal(Vector2.One, copy.GetTextureScale("_MainTex"));
    }
}
