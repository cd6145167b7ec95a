using System.Collections;
using Engine;

namespace Client;

/// <summary>What a running effect knows: whom it is for, whom it is aimed at, and what started it.</summary>
public sealed class TriggerInfo : Component, ISoundMaker
{
    SceneObject? parentObject;
    SkillScenario? parentSkill;
    MyCharacter? sourceCharacter, targetCharacter;
    TriggerSource? source;
    float speedScale = 1;
    bool endsWithSource, ended;

    public string myEditorMemo = "";

    /// <summary>The name by which the skill that started the effect finds it again.</summary>
    public string myName = "";

    /// <summary>Seconds in which the effect fades when it is ended.</summary>
    public float myFadeoutTime;

    public event Action<TriggerInfo>? OnDestroyEvent, OnSpeedScaleChanged;

    public SceneObject mySource { get; set; }
    SceneObject ISoundMaker.Maker => mySource;
    public SceneObject? myTarget { get; set; }
    public BaseTrigger? ParentTrigger { get; set; }

    /// <summary>Is handed on to all effects that this one starts.</summary>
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

    /// <summary>Ends the effect, after it has faded. Once is enough.</summary>
    public void EndAndDestroy()
    {
        if (ended) return;
        ended = true;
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

    /// <summary>Lets the effect end with the object that it is for.</summary>
    public void EndBySource()
    {
        if (endsWithSource) return;
        endsWithSource = true;
        source = mySource.Get<TriggerSource>() ?? mySource.Add<TriggerSource>();
        source.OnDestroyEvent += EndAndDestroy;
    }

    protected override void WhenDestroyed() => OnDestroyEvent?.Invoke(this);
}

/// <summary>Tells effects that their object is gone.</summary>
public sealed class TriggerSource : Component
{
    public event Action? OnDestroyEvent;

    protected override void WhenDestroyed() => OnDestroyEvent?.Invoke();
}
