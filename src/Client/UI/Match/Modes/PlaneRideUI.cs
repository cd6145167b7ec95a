using Common;
using Engine;

namespace Client;

/// <summary>An element that is shown while the player's character rides in the plane.</summary>
public abstract class PlaneRideUI : Component
{
    MyCharacter? me;

    protected abstract SceneObject ShownObject { get; }

    protected virtual void OnRideStarted(PlaneEntity? plane) { }
    protected virtual void OnRideEnded() { }

    protected override void WhenStarted()
    {
        me = MeManager.MainCharacter;
        ShownObject.Active = false;
        if (me == null) return;
        var actions = me.myActionAgent;
        this.Listen(actions, nameof(actions.OnActionStart), (SceneObject _, BaseAction action) => Show(action));
        this.Listen(actions, nameof(actions.OnActionEnd), (SceneObject _, BaseAction? action, bool _) =>
        {
            if (action is not RidePlaneAction) return;
            ShownObject.Active = false;
            OnRideEnded();
        });
        Show(actions.GetAction<RidePlaneAction>());
    }

    void Show(BaseAction? action)
    {
        if (action?.myEntity is not RidePlaneActionEntity ride) return;
        ShownObject.Active = true;
        OnRideStarted(MeManager.MainGame?.Find<PlaneEntity>(ride.PlaneId));
    }
}

/// <summary>The button to jump out of the plane.</summary>
public sealed class PlaneDropBtn : PlaneRideUI
{
    public SceneObject myContent;
    public Button myBtn;

    /// <summary>The buttons that appear in the same place after the jump.</summary>
    public SceneObject? myOtherButtons;

    protected override SceneObject ShownObject => myContent;
    protected override void OnRideStarted(PlaneEntity? plane) => myOtherButtons?.Active = false;
    protected override void OnRideEnded() => myOtherButtons?.Active = true;
    protected override void WhenCreated() => myBtn.Clicked += static () => OperPlaneDrop.DoOperation();
}
