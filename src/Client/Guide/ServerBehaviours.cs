using Common;
using Engine;

namespace Client;

public sealed class DestroyEntityBehaviour : GuideBehaviourBase
{
    public string mySourcePath = "";
    public bool Immediate;

    protected override void DoBehaviourImpl() => OperGuideDestroyEntity.DoOperation(GuideManager.GetEntityId(mySourcePath), Immediate);
}

/// <summary>Spawns the tutorial's next enemy.</summary>
public sealed class AppearEnemyBehaviour : GuideBehaviourBase
{
    protected override void DoBehaviourImpl() => OperGuideAppearEnemy.DoOperation();
}

/// <summary>Reports the player's progress to the server.</summary>
public sealed class RecordProgressBehaviour : GuideBehaviourBase
{
    public GuideGameProgressType myProgress;

    protected override void DoBehaviourImpl() => OperGuideRecordProgress.DoOperation(myProgress);
}

public sealed class EndGameBehaviour : GuideBehaviourBase
{
    protected override void DoBehaviourImpl() => End();

    /// <summary>Ends the tutorial, resuming the game if it is paused and unblocking all keys.</summary>
    public static void End()
    {
        MyControlManager.Instance?.ClearInterruptKey();
        Time.Scale = 1;
        OperGuideEndGame.DoOperation();
    }
}
