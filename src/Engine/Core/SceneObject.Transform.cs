/*
 * Keeps an object's position, rotation and scale relative to its parent and derives the world
 * values from them. Setters store a local value and mark the cached matrix stale; the next read of
 * Matrix rebuilds it, asking the parent for its own matrix first. World setters convert to local
 * values through the parent and then use the local setters. If the object has an area, the area
 * and localPosition are kept in step in both directions.
 */
using System.Numerics;
using Base;

namespace Engine;

partial class SceneObject
{
    Vector3 localPosition, localScale = Vector3.One;
    Quaternion localRotation = Quaternion.Identity;
    Matrix4x4 matrix;
    bool isMatrixStale = true;

    /// <summary>The rectangle of a UI element; null for other objects.</summary>
    public Area? Area { get; internal set; }

    public Vector3 LocalPosition
    {
        get
        {
            Area?.EnsureUpToDate();
            return localPosition;
        }
        set
        {
            // The area gets the value even if it equals localPosition, since that field can be out
            // of date until EnsureUpToDate has run.
            Area?.SetFromObjectPosition(value);
            if (localPosition == value) return;
            localPosition = value;
            InvalidateMatrix();
        }
    }

    /// <summary>Sets the position that the area has computed.</summary>
    internal void SetPositionFromArea(Vector2 position)
    {
        // Writes the fields directly, because the LocalPosition setter would pass the value back
        // to the area. Z is left as it is.
        if (localPosition.X == position.X && localPosition.Y == position.Y) return;
        localPosition.X = position.X;
        localPosition.Y = position.Y;
        InvalidateMatrix();
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            // CreateFromQuaternion yields a pure rotation only for a unit quaternion.
            localRotation = Space.NormalizeOrIdentity(value);
            InvalidateMatrix();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (localScale == value) return;
            localScale = value;
            InvalidateMatrix();
        }
    }

    /// <summary>Rotation about x, y and z in degrees, each from 0 to below 360.</summary>
    public Vector3 LocalAngles { get => Space.ToEulerAngles(localRotation); set => LocalRotation = Space.Rotation(value); }

    /// <summary>The transform from the object's local space to the world, for row vectors.</summary>
    public Matrix4x4 Matrix
    {
        get
        {
            // Must precede the stale check, because a position set by the area marks the matrix
            // stale.
            Area?.EnsureUpToDate();
            if (!isMatrixStale) return matrix;
            var q = localRotation;
            matrix = Matrix4x4.CreateFromQuaternion(q);
            // Scaling the rows applies the scale before the rotation: with a scale of (2, 1, 1),
            // the local point (1, 0, 0) becomes twice the first row.
            matrix.M11 *= localScale.X; matrix.M12 *= localScale.X; matrix.M13 *= localScale.X;
            matrix.M21 *= localScale.Y; matrix.M22 *= localScale.Y; matrix.M23 *= localScale.Y;
            matrix.M31 *= localScale.Z; matrix.M32 *= localScale.Z; matrix.M33 *= localScale.Z;
            matrix.Translation = localPosition;
            if (parent != null) matrix *= parent.Matrix;
            isMatrixStale = false;
            return matrix;
        }
    }

    public Vector3 Position
    {
        get => Matrix.Translation;
        // With an unrotated parent at x = 10 and scale 2, a world x of 14 is stored as 2.
        set => LocalPosition = parent == null ? value : parent.ToLocal(value);
    }

    public Quaternion Rotation
    {
        get => parent == null ? localRotation : Quaternion.Normalize(parent.Rotation * localRotation);
        set => LocalRotation = parent == null ? value : Quaternion.Inverse(parent.Rotation) * Space.NormalizeOrIdentity(value);
    }

    public Vector3 Angles { get => Space.ToEulerAngles(Rotation); set => Rotation = Space.Rotation(value); }

    /// <summary>
    /// The scale in the world. It is only approximate if an ancestor is unevenly scaled, and this object or one between them is rotated.
    /// </summary>
    public Vector3 WorldScale => parent == null ? localScale : parent.WorldScale * localScale;

    public Vector3 Forward => Space.Rotate(Rotation, Space.Forward);
    public Vector3 Up => Space.Rotate(Rotation, Space.Up);
    public Vector3 Right => Space.Rotate(Rotation, Space.Right);

    public Vector3 ToWorld(Vector3 point) => Vector3.Transform(point, Matrix);

    /// <summary>
    /// Returns zero if the matrix has no inverse, for example when a scale axis is 0.
    /// </summary>
    public Vector3 ToLocal(Vector3 point) =>
        Matrix4x4.Invert(Matrix, out var inverse) ? Vector3.Transform(point, inverse) : Vector3.Zero;

    internal void CopyTransform(SceneObject from)
    {
        (localPosition, localRotation, localScale) = (from.localPosition, from.localRotation, from.localScale);
        InvalidateMatrix();
    }

    internal void InvalidateMatrix()
    {
        // A stale object has only stale descendants, because building a child's matrix also
        // refreshes its ancestors. The walk can therefore stop here.
        if (isMatrixStale) return;
        isMatrixStale = true;
        foreach (var child in children) child.InvalidateMatrix();
    }
}
