using Common;
using Engine;

namespace Client;

/// <summary>The health bar over an object that can be hit. It is shown for some seconds after a hit, or always.</summary>
public abstract class EntityHpUI : Component
{
    /// <summary>Seconds without a hit after which the next hit triggers a warning again.</summary>
    const double WarningCooldownSeconds = 6;

    IBattleObject? myObj;
    Routine? hiding;
    double lastHit = double.MinValue;

    public AttachToObjUI myAttachUI;

    /// <summary>Seconds for which the bar stays visible after a hit; 0 for always.</summary>
    public float myHideDelay = 3;

    /// <summary>
    /// Sound and message that warn of the first of several hits, because the player may be too far away to hear the hits.
    /// </summary>
    public UISound? myHitSound;
    [TextKey] public string myHitWords = "";

    protected abstract void Show(float health);

    public void Init(IBattleObject obj)
    {
        this.StopListening(myObj);
        myObj = obj;
        myAttachUI.myAttachObject = obj.GetObject().Obj;
        this.Listen(obj, nameof(obj.OnHpUpdated), UpdateSlider);
        Show(Formula.Int2Float(obj.GetHp()));
        myAttachUI.Obj.Active = myHideDelay <= 0;
    }

    void UpdateSlider()
    {
        myAttachUI.UpdatePosition();
        myAttachUI.Obj.Active = true;
        Show(Formula.Int2Float(myObj!.GetHp()));
        hiding?.Stop();
        if (myHideDelay > 0) hiding = this.After(myHideDelay, () => myAttachUI.Obj.Active = false);
        if (Time.Seconds - lastHit > WarningCooldownSeconds) Warn();
        lastHit = Time.Seconds;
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
