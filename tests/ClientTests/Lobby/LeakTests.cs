using Client;
using Engine;

namespace ClientTests.Lobby;

public sealed class LeakTests : EngineTest
{
    [Fact]
    public void Marked_textures_of_other_scenes_are_reported_once_after_each_scene_change()
    {
        ComponentCatalogue.Add(typeof(CSLeakerMonitor).Assembly);
        Write("Scene/Hall", "<Object/>");
        Write("Scene/Yard", "<Object/>");
        var monitor = new SceneObject("monitor");
        monitor.Add<CSLeakerMonitor>();
        monitor.KeepAcrossScenes();
        Texture[] textures = [new(1, 1, "a__LEAK__Hall1"), new(1, 1, "__LEAK__Yard"), new(1, 1, "plain")];

        Scenes.Load("Hall");
        Loop.Run(0.1);
        Assert.Equal(["严重内存泄露:__LEAK__Yard"], Errors);
        Scenes.Load("Yard");
        Loop.Run(0.1);
        Assert.Equal(["严重内存泄露:__LEAK__Yard", "严重内存泄露:a__LEAK__Hall1"], Errors);
        // Otherwise they would also be reported in later scenes until they are garbage collected.
        foreach (var texture in textures) texture.Name = "";
    }
}
