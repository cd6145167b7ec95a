using Common;
using Engine;

namespace Client;

/// <summary>How whole a thing is that can be hit: for some seconds after a hit.</summary>
public abstract class EntityHpUI : Component
{
    IBattleObject? myObj;
    Routine? hiding;

    public AttachToObjUI myAttachUI;
    public float myHideDelay = 3;

    protected abstract void Show(float health);

    public void Init(IBattleObject obj)
    {
        this.StopListening(myObj);
        myObj = obj;
        myAttachUI.myAttachObject = obj.GetObject().Obj;
        this.Listen(obj, nameof(obj.OnHpUpdated), (IBattleObject _) => UpdateSlider());
        Show(Formula.Int2Float(obj.GetHp()));
        myAttachUI.Obj.Active = false;
    }

    void UpdateSlider()
    {
        myAttachUI.UpdatePosition();
        myAttachUI.Obj.Active = true;
        Show(Formula.Int2Float(myObj!.GetHp()));
        hiding?.Stop();
        if (myHideDelay > 0) hiding = this.After(myHideDelay, () => myAttachUI.Obj.Active = false);
    }
}

public sealed class AttachEntityHpSpriteUI : EntityHpUI
{
    public SpriteSlider mySlider;

    protected override void Show(float health) => mySlider.value = health;
}

public sealed class AttachEntityHpUI : EntityHpUI
{
    public Slider mySlider;

    protected override void Show(float health) => mySlider.Value = health;
}
