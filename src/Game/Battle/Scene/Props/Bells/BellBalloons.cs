using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The second bell: they swell, float up like balloons, drift together above the player's hero, and come down in a heap, with a bump that costs each of them something.</summary>
internal sealed class BellBalloons : BellDeed
{
    private const float Rises = 0.8f, Falls = 0.2f, Rests = 1.5f, RestsAtMost = 0.3f, Round = 0.32f, High = 0.85f, GuestsHigh = 0.8f, GuestsPaces = 1, SquareHigh = 0.28f, EntersHigh = 0.05f;
    private const float Bump = 0.2f, GuestsBump = 0.05f, Drifts = 1.5f, Beside = 1.3f;

    /// <summary>Who is tall goes up no further than one still sees a face.</summary>
    private float GuestRises => Math.Min(GuestsHigh, GuestsPaces / ThirdCamera.HeightOf(Object));

    /// <summary>Each hangs on a balloon, a guest on a large one: its string begins on their head. It bursts as they come down.</summary>
    private const string Red = "red_balloon";
    private const float Size = 0.8f, GuestsSize = 1.5f;

    private SceneObject? balloon;

    private float Lands => Seconds - Math.Min(Rests, Seconds * RestsAtMost);

    protected override void Prepare()
    {
        if (Skins is not [var skin, ..] || skin.Alive() is null)
            return;
        balloon = new SceneObject(Red, Object.Parent) { Position = Object.Position, LocalScale = new Vector3(IsGuest ? GuestsSize : Size), Layer = Object.Layer }.LookLike(Red);
        Stuck.Atop(skin, balloon);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        balloon.Alive()?.Destroy();
    }

    protected override Matrix4x4 Draw(float since)
    {
        if (since >= Lands)
        {
            balloon.Alive()?.Active = false;
            var jelly = MathF.Exp((Lands - since) * 3.2f) * MathF.Cos((since - Lands) * 13);
            return Put(1 + 0.35f * jelly, 1 - 0.42f * jelly, middle: 0);
        }

        var (air, falls) = (Maths.Smooth(since / Rises), Math.Clamp((since - Lands + Falls) / Falls, 0, 1));
        var up = air * (1 - falls * falls) * ((IsGuest ? GuestRises : GameLibrary.isBossChuChang ? EntersHigh : Foe == null ? SquareHigh : High) + 0.07f * MathF.Sin(since * 2.7f + Place));
        var (swings, round) = (air * (1 - falls), 1 + Round * air * (1 - falls));
        return Put(round, 1 + (round - 1) / 4, up, 12 * swings * MathF.Sin(since * 2.1f + Place * 2), 16 * swings * MathF.Sin(since * 2.5f + Place), 25 * swings * MathF.Sin(since + Place));
    }

    protected override void Act(CharacterState foe, float since)
    {
        if (Place == 0 && IsAt(0.1f))
            FightSounds.Tell("balloon", foe);
        if (IsAt(Lands))
        {
            Rolling.Dust(Object.Position);
            FightSounds.Tell("bowled", foe);
            if (Place == 0)
                ThirdCamera.Shake(2);
            Hurt(Bump, GuestsBump);
        }

        if (since < Rises / 2 || since > Lands || foe.state != Modestatus.Monster || Hero is not { } hero || SceneBaseManager.instance.Alive() is HeroTeamScene { HasCrowdAct: true })
            return;
        var way = BattleUtil.Flat(hero.Object.Position - Object.Position);
        if (way.Length() > Beside)
            foe.pm?.FastMove(Vector3.Normalize(way) * (Drifts * Time.Delta), false);
    }
}
