using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Somebody large, or a tower, is never see-through in a fight: they open where the hero is behind them, or whom the hero strikes, and one sees feet and ground there. All else of them stays as it is.
public sealed partial class ThirdCamera
{
    /// <summary>So far around their middle one sees whoever is behind: with their ring, and some of the ground that they may have to leave.</summary>
    private const float Window = 0.72f;

    /// <summary>It opens in so long, and a little before they are hidden.</summary>
    private const float OpensSeconds = 0.14f, OpensBefore = 0.3f;

    /// <summary>Those who have one.</summary>
    private readonly List<ModelRenderer> windowed = [];

    private static bool HasWindows(SceneObject unit) =>
        SceneBaseManager.instance != null && (unit.GetComponent<CharacterState>() is { state: Modestatus.Tower } || IsLarge(unit));

    private void OpenWindows(SceneObject player)
    {
        var isFighting = talkers.Count == 0 && !isPraising && Fallen == null && SceneBaseManager.instance.Alive() is { isFinish: false };
        var (struck, goal) = ((GameLibrary.bossBlood.Alive()?.Boss.Alive() ?? CharacterManager.playerCS.Alive()?.attackTarget.Alive())?.Object, SceneBaseManager.instance.Alive()?.Beckons.Alive());
        for (var i = 0; isFighting && i < SceneBaseManager.instance!.agents.Count; i++)
        {
            if (SceneBaseManager.instance.agents[i].Alive() is { } unit && unit.Object != player && HasWindows(unit.Object) && BodyOf(unit.Object) is { } body && !windowed.Contains(body)
                && (Hides(body, player) || Hides(body, struck) || Hides(body, goal)))
                windowed.Add(body);
        }

        for (var i = windowed.Count - 1; i >= 0; i--)
        {
            if (windowed[i].Alive() is not { Model: not null } body)
            {
                windowed.RemoveAt(i);
                continue;
            }

            var other = Hides(body, struck) ? struck : Hides(body, goal) ? goal : null;
            body.Windows = (Open(body.Windows.First, isFighting && Hides(body, player) ? player : null), Open(body.Windows.Second, isFighting ? other : null));
            if (body.Windows == default)
                windowed.RemoveAt(i);
        }
    }

    private Vector4 Open(Vector4 window, SceneObject? on)
    {
        var wide = IsCut ? on != null ? Window : 0 : Maths.MoveTowards(window.W, on != null ? Window : 0, Window * Time.RealDelta / OpensSeconds);
        return wide == 0 ? default : new Vector4(on != null ? FootOf(on) + Vector3.UnitY * Math.Min(HeightOf(on) / 2, Breast) : window.AsVector3(), wide);
    }

    /// <summary>The line from the eye to somebody's feet goes through a body, or is about to.</summary>
    private bool Hides(ModelRenderer body, SceneObject? star)
    {
        if (star == null || body.Model.Alive() is not { } model || body.Object == star || body.Object.IsBelow(star))
            return false;
        var (eye, scale, bottom) = (Object.Position, body.Object.WorldScale, body.Foot.Y + body.High);
        var (way, off) = (FootOf(star) - eye, body.Foot - eye);
        var share = Vector3.Dot(BattleUtil.Flat(off), BattleUtil.Flat(way)) / BattleUtil.Flat(way).LengthSquared();
        var height = eye.Y + way.Y * share;
        return share is > 0 and < 1 && height < bottom + model.Plain.High.Y * scale.Y + OpensBefore && height + Breast > bottom
            && BattleUtil.Flat(off - way * share).Length() < model.Girth * scale.X + OpensBefore;
    }
}
