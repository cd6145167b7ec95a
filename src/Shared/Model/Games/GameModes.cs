using System.Numerics;

namespace Common;

public class GameTeamNormal : Game;

/// <summary>A mode with a day, followed by a night.</summary>
public class GameFreeFight : Game
{
    public GameInfoFreeFight InfoFreeFight => (GameInfoFreeFight)Info;
}

public class GameGuide : Game;

public class GameTrainingNovice : Game
{
    /// <summary>Passes the number of characters that the player has knocked out.</summary>
    public event Action<int>? OnShowExitTip;

    /// <summary>Reminds the player that they can leave the training through the gate.</summary>
    public void ShowExitTip(int killCount) => OnShowExitTip?.Invoke(killCount);
}

/// <summary>A mode in which monsters attack in waves.</summary>
public class GameMonsterDefence : Game
{
    /// <summary>Passes the index of the wave.</summary>
    public event Action<int>? OnBatchStart, OnBatchEnd;
    public event Action<MonsterKillData>? OnMonsterKillDataUpdate, OnMonsterKillDataAdd;
    /// <summary>Passes the character's id.</summary>
    public event Action<int>? OnMonsterKillDataRemove;

    public int BatchIndex;
    public MonsterKillRecorder MonsterKillRecorder = new();

    public void FireBatchStart(int batch) => OnBatchStart?.Invoke(batch);
    public void FireBatchEnd(int batch) => OnBatchEnd?.Invoke(batch);
    public void FireMonsterKillDataAdd(MonsterKillData data) => OnMonsterKillDataAdd?.Invoke(data);
    public void FireMonsterKillDataUpdate(MonsterKillData data) => OnMonsterKillDataUpdate?.Invoke(data);
    public void FireMonsterKillDataRemove(int characterId) => OnMonsterKillDataRemove?.Invoke(characterId);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref BatchIndex);
        w.RequiredRecord(ref MonsterKillRecorder);
    }
}

/// <summary>A mode in which the last survivors win. A safe zone shrinks in stages.</summary>
public class GameVudur : Game
{
    /// <summary>Index of the current stage.</summary>
    public int Step;
    public long StepStartTime;
    /// <summary>Centre of the safe zone at the start and at the end of the stage.</summary>
    public Vector3 PreCenter, Center;

    public GameInfoVudur InfoVudur => (GameInfoVudur)Info;

    /// <summary>Starts a new stage, in which the safe zone moves to a new centre.</summary>
    public void SetStep(int step, long time, Vector3 center)
    {
        (Step, StepStartTime) = (step, time);
        (PreCenter, Center) = (Center, center);
    }

    /// <summary>
    /// Returns the current safe zone, and the progress of the stage: 1 when the zone has its final size, more afterwards.
    /// </summary>
    public (float Radius, Vector3 Center, float Progress) GetSafeZone()
    {
        var info = InfoVudur;
        var elapsed = TimeManager.Instance.CalcTimeElapsed(StepStartTime);
        var startRadius = Step == 0 ? info.PosionInitialRaidus : info.PosionRadius[Step - 1];
        var progress = MathF.Max(0, (elapsed - info.PosionDelay[Step]) / info.PosionDuration[Step]);
        var fraction = MathF.Min(progress, 1);
        return (float.Lerp(startRadius, info.PosionRadius[Step], fraction), Vector3.Lerp(PreCenter, Center, fraction), progress);
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref Step);
        w.Int64(ref StepStartTime);
        w.Vec3(ref PreCenter);
        w.Vec3(ref Center);
    }
}

/// <summary>A mode in which characters collect stars.</summary>
public class GameTeamStar : Game
{
    /// <summary>Passes the character's id.</summary>
    public event Action<int>? OnStarCompleteUpdate;

    public PlayerStarRecorder StarRecorder = new();
    /// <summary>
    /// Id of the character that carries the most stars of the faction that has enough to win; 0 while no faction has enough.
    /// </summary>
    public int CompleteCharacterId;

    public void UpdateStarComplete(int characterId)
    {
        (CompleteCharacterId, PhaseStartTime) = (characterId, TimeManager.Instance.GetTime());
        OnStarCompleteUpdate?.Invoke(characterId);
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.RequiredRecord(ref StarRecorder);
        w.UInt16(ref CompleteCharacterId);
    }
}

/// <summary>A mode in which characters collect cookies that drift down a river. The code calls the cookies mines.</summary>
public class GameTeamMine : Game
{
    /// <summary>Passes the faction.</summary>
    public event Action<int>? OnMineCompleteUpdate;

    /// <summary>The faction that has enough cookies to win; -1 for none.</summary>
    public int CompleteFactionId = -1;
    public PlayerMineRecorder MineRecorder = new();

    public void UpdateMineComplete(int faction)
    {
        (CompleteFactionId, PhaseStartTime) = (faction, TimeManager.Instance.GetTime());
        OnMineCompleteUpdate?.Invoke(faction);
    }

    public override void ClearListener()
    {
        base.ClearListener();
        OnMineCompleteUpdate = null;
        MineRecorder.ClearListener();
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CompleteFactionId);
        w.RequiredRecord(ref MineRecorder);
    }
}
