using Engine;

namespace Client;

/// <summary>3D object that works as a button.</summary>
public class ModelButton : IButton
{
    Collider? myCollider;
    bool _enable, myTouchDown;

    public event Action? OnTouchDown, OnTouchUp, OnTouchMoved;

    /// <summary>Whether the button can be clicked. If not, its collider is disabled as well.</summary>
    public bool enableButton
    {
        get => _enable;
        set
        {
            TouchUp();
            _enable = value;
            myCollider?.Enabled = value;
        }
    }

    protected override void WhenCreated()
    {
        myCollider = Obj.Get<Collider>();
        _enable = myCollider is { Enabled: true };
    }

    protected override void WhenDisabled() => TouchUp();

    public void TouchDown()
    {
        if (!_enable || myTouchDown) return;
        myTouchDown = true;
        HandleOnMouseDown();
        OnTouchDown?.Invoke();
    }

    public void TouchMoved()
    {
        if (!_enable || !myTouchDown) return;
        HandleOnMouseDrag();
        OnTouchMoved?.Invoke();
    }

    public void TouchUp()
    {
        if (!_enable || !myTouchDown) return;
        myTouchDown = false;
        HandleOnMouseUp();
        OnTouchUp?.Invoke();
    }

    public void FireButtonClick()
    {
        if (_enable) FireClick();
    }

    protected virtual void HandleOnMouseDown() { }
    protected virtual void HandleOnMouseDrag() { }
    protected virtual void HandleOnMouseUp() { }
}
