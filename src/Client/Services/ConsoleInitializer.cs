using Common;
using Engine;

namespace Client;

/// <summary>
/// Reads all tables when the game starts and then enters the lobby. When one can't be used, the player sees which, and the game goes no
/// further.
/// </summary>
public sealed class ConsoleInitializer : Component
{
    readonly List<ConfigProblem> problems = [];

    /// <summary>Shown in place of the lobby.</summary>
    public SceneObject? myFailure;

    /// <summary>Lists what is wrong.</summary>
    public Text? myFailureText;

    protected override void WhenCreated()
    {
        TryLoad(LanguageManager.Instance.Init);
        TryLoad(VersionManager.Instance.Init);
    }

    protected override void WhenStarted()
    {
        // First, for they are the files that players change themselves.
        problems.InsertRange(0, StreamingAssets.Problems);
        StreamingAssets.Problems.Clear();
        TryLoad(BootTables.Load);
        if (problems.Count == 0)
        {
            MySceneManager.Instance.EnterLobbyScene();
            return;
        }
        foreach (var problem in problems) LogUtils.Error(problem.ToString());
        myFailureText?.Content = string.Join('\n', problems.Take(8));
        myFailure?.Active = true;
    }

    void TryLoad(Action load)
    {
        try
        {
            load();
        }
        catch (ConfigException error)
        {
            problems.AddRange(error.Problems);
        }
    }
}
