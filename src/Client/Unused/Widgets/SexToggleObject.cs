/*
 * Init turns the toggle on if its gender is the player's, and a toggle that the user turns on
 * requests its gender through an operation. If that fails, the whole group runs Init again.
 */
using Common;
using Engine;

namespace Client;

/// <summary>Sets the player's gender.</summary>
public sealed class SexToggleObject : ToggleObject
{
    public GenderType Sex;

    protected override void Init()
    {
        if (MeManager.MainPlayer?.Gender == Sex) myToggle.IsOn = true;
    }

    protected override void OnValueChanged(bool isOn)
    {
        // The gender check keeps Init from sending a request when it turns on the current gender's
        // toggle.
        if (!isOn || MeManager.MainPlayer is not { } player || player.Gender == Sex) return;
        OperPlayerChangeGender.DoOperation(Sex, (_, _) => Loop.Log.Info($"SexToggleObject --- player change gender {Sex}"), (_, errCode) =>
        {
            ShowCurrentGender();
            ErrUtils.ShowError(errCode);
        });
    }

    /// <summary>Selects the player's current gender again after the server has rejected a change.</summary>
    void ShowCurrentGender()
    {
        // The answer comes later, when this toggle may be gone.
        if (!this.IsAlive() || Obj.FindInParents<ToggleGroupDispatcher>() is not { } group) return;
        foreach (var toggle in group.Obj.FindAllInChildren<SexToggleObject>()) toggle.Init();
    }
}
