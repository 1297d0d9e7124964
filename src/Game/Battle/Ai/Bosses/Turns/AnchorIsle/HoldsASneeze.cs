using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>There is more and more of a sneeze in him, and in the end it takes him up into the sky.</summary>
internal abstract class HoldsASneeze(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>He flies up towards whoever looks on, so that he is seen larger and larger, and comes down on his head.</summary>
    private const float Sky = 2.3f, Towards = 1.2f, FlightSeconds = 1.7f, Turns = 3.5f, OnHisHead = 6;

    /// <summary>What stands near is blown over.</summary>
    private const float Gale = 2.2f;

    private const float Swells = 0.15f, Reddens = 0.4f;

    protected const float WordsSeconds = 1.6f;

    private static readonly Vector3 Hot = new(1, 0.15f, 0.05f);

    private readonly Vector3 size = guest.Object.LocalScale;
    private Vector3 sneezedAt;
    private float sneezesAt = float.MaxValue;

    protected bool HasSneezed => sneezesAt < float.MaxValue;

    protected override bool IsDone => Time.Seconds > sneezesAt + FlightSeconds;

    public override void End()
    {
        base.End();
        Guest.Haste = 1;
        Guest.Object.LocalScale = size;
        Mind.Move(Guest.Object.Position);
        if (!IsDone)
        {
            Boast("NotOneSneeze", WordsSeconds);
            return;
        }

        Rolling.Dust(Guest.Object.Position);
        Say(IsEncore ? "StillNobodyBlesses" : "NobodyBlesses", 2 * WordsSeconds);
        Mind.Outwit("kicks", OnHisHead, Vector3.UnitZ, 0.5f);
    }

    /// <summary>He is on his way up, or down again.</summary>
    protected void Fly()
    {
        var gone = Math.Min(1, (Time.Seconds - sneezesAt) / FlightSeconds);
        var up = 4 * gone * (1 - gone);
        Guest.Object.Position = sneezedAt - IntoPicture * (Towards * up);
        Mind.Roll(Vector3.UnitZ, Turns * gone, Sky * up);
    }

    /// <param name="held">So much of it is in him.</param>
    protected void Redden(float held)
    {
        held = HasSneezed ? 0 : held;
        Guest.Object.LocalScale = size * (1 + Swells * held * (1 + 0.12f * MathF.Sin(Time.Seconds * 30)));
        Dye(Hot, Reddens * held);
    }

    protected void Sneeze()
    {
        (sneezesAt, sneezedAt) = (Time.Seconds, Guest.Object.Position);
        EffectPool.Instance.Show($"Effect/Prefabs/monster/{Guest.GetMobaName()}/act", Guest.Object.Position, 2);
        AudioController.Instance.PlayMusic(0, 4, Guest.GetMobaName() + "/Boom", Guest, true);
        FightSounds.Say("big-one");
        ThirdCamera.instance.Alive()?.DoShake(5);
        Say("Choo", WordsSeconds);
        foreach (var one in SceneBaseManager.instance.Alive()?.players ?? [])
        {
            if (one.IsStanding() && BattleUtil.Flat(one.Object.Position - Guest.Object.Position) is var way && way.Length() is > 0.1f and < Gale)
                one.pm!.FastMove(way / way.Length() * (Gale - way.Length()), false);
        }
    }
}
