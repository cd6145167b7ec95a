using Base;
using Engine;

namespace EngineTests;

/// <summary>Files with damage in random places. Each is either usable or causes an error that names it, and nothing crashes.</summary>
public class DamagedContentTests : EngineTest
{
    /// <summary>Load a file from each folder and also use it, since some damage only shows then.</summary>
    static readonly Dictionary<string, Func<string, object?>> loaders = new()
    {
        ["Image"] = static name => Resources.Find<Sprite>(name),
        ["Model"] = static name =>
        {
            var model = new SceneObject("model").Add<Model>();
            model.Show(Resources.Find<ModelData>(name));
            foreach (var clip in model.File?.Clips.Keys ?? []) model.FindClip(clip)!.Sample(0.1f, new Pose(model.Nodes.Length));
            return model.File;
        },
        ["Sound"] = static name =>
        {
            var source = new SceneObject("source").Add<AudioSource>();
            source.Clip = Resources.Find<SoundClip>(name);
            source.Play();
            Loop.Run(0.5);
            return source.Clip;
        },
        ["Prefabs"] = static name => Templates.Copy(name),
        ["Animator"] = static name => Resources.Find<AnimatorController>(name),
        ["Clip"] = static name => Resources.Find<PropertyAnimation>(name),
        ["Material"] = static name => Resources.Find<Material>(name),
    };

    [Theory(Explicit = true)]
    [InlineData("Image", "stickers/star.png", 300)]
    [InlineData("Model", "Map/crate.glb", 300)]
    [InlineData("Model", "Character/ember.glb", 60)]
    [InlineData("Sound", "UI/peg.ogg", 300)]
    [InlineData("Sound", "Music/victory.ogg", 60)]
    [InlineData("Prefabs", "Gallery/Corner.xml", 300)]
    [InlineData("Animator", "gallery.xml", 300)]
    [InlineData("Clip", "windowOpen.xml", 300)]
    [InlineData("Material", "Sea.xml", 100)]
    public void A_damaged_file_causes_at_most_errors_that_name_it(string folder, string file, int times)
    {
        var whole = File.ReadAllBytes(Path.Combine(ContentFiles.Shipped.Root, "Bundles", folder, file));
        var damaged = new FileInfo(Path.Combine(Resources.Files.Root, "Bundles", folder, "duck" + Path.GetExtension(file)));
        damaged.Directory!.Create();
        var random = new Random(1);
        var usable = 0;
        for (var i = 0; i < times; i++)
        {
            File.WriteAllBytes(damaged.FullName, Damage(whole, random));
            Loop.Reset();
            Resources.Reset();
            Templates.Reset();
            Resources.Files.Refresh();
            Errors.Clear();

            var before = GC.GetTotalAllocatedBytes();
            if (loaders[folder]("duck") != null) usable++;
            else Assert.NotEmpty(Errors);
            Assert.True(Errors.Count == 0 || Errors.Exists(error => error.Contains("duck")), string.Join('\n', Errors));
            Assert.InRange(GC.GetTotalAllocatedBytes() - before, 0, 500_000_000);
            if (folder is not "Prefabs") Assert.InRange(Errors.Count, 0, 2);
        }
        Assert.InRange(usable, 0, times - 1);
    }
}
