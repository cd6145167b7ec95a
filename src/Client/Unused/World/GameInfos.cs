using Common;
using Engine;

namespace Client;

/// <summary>Specifies the game mode to which a scene belongs, for authoring tools. Its settings are defined in the configuration.</summary>
public abstract class MyGameInfo : Component
{
    [Mode] public int ClassId;

    /// <summary>Objects that only help authors to arrange the scene.</summary>
    public List<SceneObject> myHelpObjList = [];

    public abstract GameInfo Info { get; }
}

public abstract class MyGameInfo<T> : MyGameInfo where T : GameInfo
{
    /// <exception cref="InvalidOperationException">The mode is unknown or of another type.</exception>
    public T myInfo => GameManager.Instance.GetGameInfo(ClassId) as T
        ?? throw new InvalidOperationException($"{Obj.TemplatePath} belongs to mode {ClassId}, which has no {typeof(T).Name}.");

    public override GameInfo Info => myInfo;
}

public sealed class MyGameInfoFreeFight : MyGameInfo<GameInfoFreeFight>;
public sealed class MyGameInfoGuide : MyGameInfo<GameInfoGuide>;
public sealed class MyGameInfoMonsterDefence : MyGameInfo<GameInfoMonsterDefence>;
public sealed class MyGameInfoTeamArena : MyGameInfo<GameInfoTeamArena>;
public sealed class MyGameInfoTeamC4 : MyGameInfo<GameInfoTeamC4>;
public sealed class MyGameInfoTeamMine : MyGameInfo<GameInfoTeamMine>;
public sealed class MyGameInfoTeamNormal : MyGameInfo<GameInfoTeamNormal>;
public sealed class MyGameInfoTeamStar : MyGameInfo<GameInfoTeamStar>;
public sealed class MyGameInfoTrainingNovice : MyGameInfo<GameInfoTrainingNovice>;
public sealed class MyGameInfoVudur : MyGameInfo<GameInfoVudur>;
