using System.Collections;
using Engine;

namespace Client;

/// <summary>The data of a running effect: its source, its target, and what started it.</summary>
public sealed class TriggerInfo : Component, ISoundMaker
{
    SceneObject? parentObject;
    SkillScenario? parentSkill;
    MyCharacter? sourceCharacter, targetCharacter;
    TriggerSource? source;
    float speedScale = 1;
    bool endsWithSource, hasEnded;

    public string myEditorMemo = "";

    /// <summary>The name by which the skill that started the effect can find it.</summary>
    public string myName = "";

    /// <summary>Seconds in which the effect fades out when it is ended.</summary>
    public float myFadeoutTime;

    public event Action<TriggerInfo>? OnDestroyEvent, OnSpeedScaleChanged;

    public SceneObject mySource { get; set; }
    SceneObject ISoundMaker.Maker => mySource;
    public SceneObject? myTarget { get; set; }
    public BaseTrigger? ParentTrigger { get; set; }

    /// <summary>Parameters. Most effects that this one starts receive them too.</summary>
    public Dictionary<string, object>? myParam { get; set; }

    public SceneObject? ParentObject
    {
        get => parentObject;
        set
        {
            parentObject = value;
            if (myName.Length > 0) ParentSkill?.RegistNamedTrigger(myName, Obj);
        }
    }

    /// <summary>The skill that the effect belongs to.</summary>
    public SkillScenario? ParentSkill => parentSkill ??= parentObject?.Get<SkillScenario>();

    public MyCharacter? SourceCharacter => sourceCharacter ??= mySource.Get<MyCharacter>();
    public MyCharacter? TargetCharacter => targetCharacter ??= myTarget?.Get<MyCharacter>();

    public float SpeedScale
    {
        get => speedScale;
        set
        {
            if (speedScale == value) return;
            speedScale = value;
            OnSpeedScaleChanged?.Invoke(this);
        }
    }

    /// <summary>Ends the effect after it has faded out. Further calls do nothing.</summary>
    public void EndAndDestroy()
    {
        if (hasEnded) return;
        hasEnded = true;
        if (myFadeoutTime <= 0)
        {
            DoEndAndDestroy();
            return;
        }
        Obj.Send("OnTriggerFadeout", myFadeoutTime);
        Run(DelayDestroy(myFadeoutTime));
    }

    public void DoEndAndDestroy()
    {
        source?.OnDestroyEvent -= EndAndDestroy;
        if (!this.IsAlive()) return;
        Obj.Send("OnTriggerEnd");
        Obj.Destroy();
    }

    public IEnumerator DelayDestroy(float seconds)
    {
        yield return Wait.Seconds(seconds);
        DoEndAndDestroy();
    }

    /// <summary>Makes the effect end when its source is destroyed.</summary>
    public void EndBySource()
    {
        if (endsWithSource) return;
        endsWithSource = true;
        source = mySource.Get<TriggerSource>() ?? mySource.Add<TriggerSource>();
        source.OnDestroyEvent += EndAndDestroy;
    }

    protected override void WhenDestroyed() => OnDestroyEvent?.Invoke(this);
}

/// <summary>Notifies effects when their source is destroyed.</summary>
public sealed class TriggerSource : Component
{
    public event Action? OnDestroyEvent;

    protected override void WhenDestroyed() => OnDestroyEvent?.Invoke();
}
