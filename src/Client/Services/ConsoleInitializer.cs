using Common;
using Engine;

namespace Client;

/// <summary>
/// Loads all tables at startup and then enters the lobby. If a table is invalid, it lists the problems instead, and the game doesn't
/// continue.
/// </summary>
public sealed class ConsoleInitializer : Component
{
    readonly List<ConfigProblem> problems = [];

    /// <summary>Shown instead of the lobby if there are problems.</summary>
    public SceneObject? myFailure;

    /// <summary>Lists the first problems.</summary>
    public Text? myFailureText;

    protected override void WhenCreated()
    {
        TryLoad(LanguageManager.Instance.Init);
        TryLoad(VersionManager.Instance.Init);
    }

    protected override void WhenStarted()
    {
        // List these problems first, because they are in files that players edit themselves.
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
