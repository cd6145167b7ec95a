using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Element in front of a 3D model. Dragging it rotates the model, and a tap plays the model's reaction.</summary>
public sealed class ModelViewer : Component, INeedsArea, IPointerDown, IPointerUp, IDrag
{
    /// <summary>Maximum movement of the pointer during a tap, in interface units.</summary>
    const float MaxTapDistance = 30;

    /// <summary>Sounds of the model, one of which is picked at random for each reaction.</summary>
    public List<CharacterSoundType> mySoundList = [];

    /// <summary>Whether a tap plays the reaction as well.</summary>
    public bool myPlayWhileClick = true;

    /// <summary>Degrees per interface unit of pointer movement.</summary>
    public float myRotateSpeed = 1;

    SceneObject? myModel;
    UIModel? myUIModel;
    SoundAgent? mySoundAgent;

    /// <summary>Sets the model and plays its reaction, so that it greets the player.</summary>
    public void Init(SceneObject? model)
    {
        myModel = model;
        (myUIModel, mySoundAgent) = (model?.Get<UIModel>(), model?.FindInChildren<SoundAgent>());
        PlayClick();
    }

    public void PlayClick()
    {
        if (myUIModel.IsAlive()) myUIModel.PlayAction();
        if (mySoundAgent.IsAlive() && mySoundList.Count > 0) mySoundAgent.PlaySound(RandomUtils.Pick(mySoundList), -1, true);
    }

    /// <summary>Rotates the model back to the front.</summary>
    public void Show()
    {
        if (myModel.IsAlive()) myModel.LocalRotation = Quaternion.Identity;
    }

    /// <summary>Empty but necessary, because only an object that handles the press is notified of the release.</summary>
    public void PointerPressed(PointerEvent pointer) { }

    public void Dragged(PointerEvent pointer)
    {
        if (myModel.IsAlive()) myModel.Rotation *= Space.Rotation(0, -pointer.Delta.X * myRotateSpeed, 0);
    }

    public void PointerReleased(PointerEvent pointer)
    {
        if (myPlayWhileClick && Vector2.Distance(pointer.Position, pointer.PressPosition) <= MaxTapDistance) PlayClick();
    }
}
