using System.Numerics;

namespace Common;

public class GameTeamNormal : Game;

/// <summary>Day and night change.</summary>
public class GameFreeFight : Game
{
    public GameInfoFreeFight InfoFreeFight => (GameInfoFreeFight)Info;
}

public class GameGuide : Game;

public class GameTrainingNovice : Game
{
    /// <summary>Gets the number of characters that the player has knocked out.</summary>
    public event Action<int>? OnShowExitTip;

    /// <summary>Offers the player to leave the training.</summary>
    public void ShowExitTip(int killCount) => OnShowExitTip?.Invoke(killCount);
}

/// <summary>Monsters come in batches.</summary>
public class GameMonsterDefence : Game
{
    /// <summary>These get the number of the batch.</summary>
    public event Action<int>? OnBatchStart, OnBatchEnd;
    public event Action<MonsterKillData>? OnMonsterKillDataUpdate, OnMonsterKillDataAdd;
    /// <summary>Gets the character's id.</summary>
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

/// <summary>The last one wins. A safe zone shrinks in stages.</summary>
public class GameVudur : Game
{
    /// <summary>The stage, and when it began.</summary>
    public int Step;
    public long StepStartTime;
    /// <summary>The centre of the safe zone at the beginning and at the end of the stage.</summary>
    public Vector3 PreCenter, Center;

    public GameInfoVudur InfoVudur => (GameInfoVudur)Info;

    /// <summary>A new stage begins: from the last circle to a new one.</summary>
    public void SetStep(int step, long time, Vector3 center)
    {
        (Step, StepStartTime) = (step, time);
        (PreCenter, Center) = (Center, center);
    }

    /// <summary>The circle at this moment, and how much of the stage's shrinking is done; above 1 when it is over.</summary>
    public (float Radius, Vector3 Center, float Done) Circle()
    {
        var info = InfoVudur;
        var elapsed = TimeManager.Instance.CalcTimeElapsed(StepStartTime);
        var from = Step == 0 ? info.PosionInitialRaidus : info.PosionRadius[Step - 1];
        var done = MathF.Max(0, (elapsed - info.PosionDelay[Step]) / info.PosionDuration[Step]);
        var share = MathF.Min(done, 1);
        return (float.Lerp(from, info.PosionRadius[Step], share), Vector3.Lerp(PreCenter, Center, share), done);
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

/// <summary>Characters collect stars.</summary>
public class GameTeamStar : Game
{
    /// <summary>Gets the character's id.</summary>
    public event Action<int>? OnStarCompleteUpdate;

    public PlayerStarRecorder StarRecorder = new();
    /// <summary>The character that has enough stars; 0 for none.</summary>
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

/// <summary>Sides carry mines across the river.</summary>
public class GameTeamMine : Game
{
    /// <summary>Gets the faction.</summary>
    public event Action<int>? OnMineCompleteUpdate;

    /// <summary>The faction that has enough mines; -1 for none.</summary>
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
