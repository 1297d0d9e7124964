/*
 * Puts a box or sphere collider on its object and hands the engine's trigger calls on to
 * delegates, which get the other collider's object; Remove ends both.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Gives an object a body, and tells code who touches it.</summary>
public sealed class ColliderDetect : Component, ITriggerListener
{
    /// <summary>
    /// Null while nobody listens; Remove empties them before it destroys anything, so a contact
    /// reported after that reaches nobody.
    /// </summary>
    [NotContent] public Action<SceneObject>? onTriggerEnterEvent, onTriggerStayEvent, onTriggerExitEvent;

    private Collider? body;

    public void AddBoxCollider(bool isTrigger, Vector3 center, Vector3 size)
    {
        // A box already on the object is taken over and its values overwritten, so a second call
        // reshapes it instead of adding another.
        var box = Object.GetOrAddComponent<BoxCollider>();
        (box.IsTrigger, box.Centre, box.Size, body) = (isTrigger, center, size, box);
    }

    public void AddSphereCollider(bool isTrigger, Vector3 center, float radius)
    {
        var sphere = Object.GetOrAddComponent<SphereCollider>();
        (sphere.IsTrigger, sphere.Centre, sphere.Radius, body) = (isTrigger, center, radius, sphere);
    }

    /// <summary>Takes the body away again, and itself.</summary>
    public void Remove()
    {
        (onTriggerEnterEvent, onTriggerStayEvent, onTriggerExitEvent) = (null, null, null);
        // Null if neither Add method has run; then only this component goes.
        if (body != null)
            body.Destroy();
        Destroy();
    }

    void ITriggerListener.OnTriggerEnter(Collider other) => onTriggerEnterEvent?.Invoke(other.Object);

    void ITriggerListener.OnTriggerStay(Collider other) => onTriggerStayEvent?.Invoke(other.Object);

    void ITriggerListener.OnTriggerExit(Collider other) => onTriggerExitEvent?.Invoke(other.Object);
}
