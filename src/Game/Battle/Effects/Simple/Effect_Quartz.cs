using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Shows the flashes of a unit's casts, on the unit.</summary>
public sealed class Effect_Quartz : Component
{
    private readonly List<SceneObject> effectList = [];

    /// <summary>Shows an effect on the unit, or on a part of it; false when there is no such effect.</summary>
    public bool Quartz(string url, SceneObject parent, float effectTime, Vector3 place = default)
    {
        var flash = EffectPool.Instance.Spawn(url);
        if (flash == null)
            return false;
        effectList.RemoveAll(old => !IsStillOurs(old));
        effectList.Add(flash);
        flash.Active = false;
        flash.SetParent(parent, Keep.Nothing);
        flash.ResetPlace();
        flash.LocalPosition = place;
        var unit = parent.GetComponent<CharacterState>().Alive();
        if (unit != null && GameLibrary.CheckIsHeroBoss(unit))
            flash.LocalScale = parent.LocalScale;
        EffectBase.SetLooks(flash, unit, null);
        flash.Active = true;
        EffectPool.Instance.Despawn(flash, effectTime, true);
        return true;
    }

    /// <summary>Ends all of them: at death, and when a spell is broken off.</summary>
    public void HideSf()
    {
        foreach (var flash in effectList)
        {
            if (IsStillOurs(flash))
                EffectPool.Instance.Despawn(flash, true);
        }

        effectList.Clear();
    }

    protected override void OnReturnedToPool() => HideSf();

    /// <summary>A flash whose time is over may be another unit's by now.</summary>
    private bool IsStillOurs(SceneObject flash) => flash != null && flash.IsBelow(Object.Parent.Alive() ?? Object);
}
