using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Lies in front of a model: a drag turns it, a tap makes it answer.</summary>
public sealed class ModelViewer : Component, INeedsArea, IPointerDown, IPointerUp, IDrag
{
    /// <summary>The farthest that a tap may move.</summary>
    const float MaxTapDistance = 30;

    /// <summary>The model's voices, of which chance picks one.</summary>
    public List<CharacterSoundType> mySoundList = [];

    public bool myPlayWhileClick = true;

    /// <summary>Degrees for each pixel.</summary>
    public float myRotateSpeed = 1;

    SceneObject? myModel;
    UIModel? myUIModel;
    SoundAgent? mySoundAgent;

    /// <summary>Takes over a model, which greets the player unless taps are for something else.</summary>
    public void Init(SceneObject? model)
    {
        myModel = model;
        (myUIModel, mySoundAgent) = (model?.Get<UIModel>(), model?.FindInChildren<SoundAgent>());
        if (myPlayWhileClick) PlayClick();
    }

    public void PlayClick()
    {
        if (myUIModel.IsAlive()) myUIModel.PlayAction();
        if (mySoundAgent.IsAlive() && mySoundList.Count > 0) mySoundAgent.PlaySound(RandomUtils.Pick(mySoundList), -1, true);
    }

    /// <summary>Turns the model back to the front.</summary>
    public void Show()
    {
        if (myModel.IsAlive()) myModel.LocalRotation = Quaternion.Identity;
    }

    /// <summary>Only who takes the press hears of the release.</summary>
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
