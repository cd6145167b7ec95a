using Common;
using Engine;

namespace Client;

/// <summary>The health bar over an object that can be hit. It is hidden until the first hit, and shown for a few seconds after each.</summary>
public abstract class EntityHpUI : Component
{
    /// <summary>A hit triggers the warning only if the previous hit was longer ago than this.</summary>
    const double WarningCooldownSeconds = 6;

    IBattleObject? myObj;
    Routine? hideRoutine;
    double lastHitTime = double.MinValue;

    public AttachToObjUI myAttachUI;

    /// <summary>How long the bar stays visible after a hit, in seconds; 0 if it stays.</summary>
    public float myHideDelay = 3;

    /// <summary>Played on the first hit of a series, because the player may be too far away to hear the hits.</summary>
    public UISound? myHitSound;

    /// <summary>Message shown together with <see cref="myHitSound"/>; empty for none.</summary>
    [TextKey] public string myHitWords = "";

    protected abstract void Show(float health);

    public void Init(IBattleObject obj)
    {
        this.StopListening(myObj);
        myObj = obj;
        myAttachUI.myAttachObject = obj.GetObject().Obj;
        this.Listen(obj, nameof(obj.OnHpUpdated), UpdateSlider);
        Show(Formula.Int2Float(obj.GetHp()));
        myAttachUI.Obj.Active = false;
    }

    void UpdateSlider()
    {
        myAttachUI.UpdatePosition();
        myAttachUI.Obj.Active = true;
        Show(Formula.Int2Float(myObj!.GetHp()));
        hideRoutine?.Stop();
        if (myHideDelay > 0) hideRoutine = this.After(myHideDelay, () => myAttachUI.Obj.Active = false);
        if (Time.Seconds - lastHitTime > WarningCooldownSeconds) Warn();
        lastHitTime = Time.Seconds;
    }

    void Warn()
    {
        myHitSound?.Play();
        if (myHitWords != "") BattleMsgManager.Instance?.ShowMsg(LanguageManager.Instance.GetText(myHitWords));
    }
}

public sealed class AttachEntityHpSpriteUI : EntityHpUI
{
    public SpriteSlider mySlider;

    protected override void Show(float health) => mySlider.value = health;
}
