using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// There is one more in him, and he holds it in with both hands. The player's first blow only has him swell: that was the small one. The second brings out all that he has held since the war: he goes up
/// beyond the picture, it turns out to be fireworks, and he comes down empty. That is his end.
/// </summary>
internal sealed class SneezesOnceMore(Boss_AI mind, CharacterState guest, BossActNode act) : TakesHisStand(mind, guest, act)
{
    /// <summary>So many times as large he is the first time, and so much more the second.</summary>
    private const float Larger = 1.3f, More = 0.4f;

    /// <summary>So near he comes. One has so long to read that it was the small one.</summary>
    private const float Near = 1.3f, Reads = 1.1f;

    /// <summary>He flies so high and so long, turned over so often, and comes down so far beside the hero; from then on there is something to see up there. He stands there for a moment.</summary>
    private const float High = 9, FlySeconds = 2.2f, Turns = 3, Beside = 1.7f, Bursts = 0.45f, Looks = 0.5f;

    private const float Red = 0.5f, BlastSeconds = 2, FireworkSeconds = 3, WordsSeconds = 1.8f;
    private const string Blast = "Effect/Prefabs/Team/great-blow", Fireworks = "Effect/Prefabs/Team/last-sneeze";

    private static readonly Vector3 Hot = new(1, 0.15f, 0.05f);

    private Vector3 lands;
    private float flewAt, readsUntil;
    private int blows;
    private bool hasBurst, hasLanded;

    protected override bool EndsWithBlow => true;

    protected override bool IsDone => base.IsDone && (flewAt == 0 || Time.Seconds > flewAt + FlySeconds + Looks);

    protected override string? Tip => flewAt > 0 ? "" : base.Tip;

    protected override string Spent => "enters"; // so he holds it in

    public override bool ShowsFace => flewAt == 0;

    internal override bool IsHisEnd => flewAt > 0;

    /// <summary>He comes back to where he was: the picture waits for him.</summary>
    public override (Vector3 Middle, float Far)? Circles => flewAt > 0 ? (Middle, Larger) : null;

    public override void Play()
    {
        if (flewAt > 0)
        {
            Fly();
            return;
        }

        if (Time.Seconds > readsUntil)
            base.Play();
        Dye(Hot, Red);
    }

    /// <summary>He wants to be struck, and comes for it to whoever keeps away. Nobody is led back to him before his time.</summary>
    protected override void Come(CharacterState hero, BossActNode exchange)
    {
        var here = hero.Object.Position;
        if (Between(Guest.Object.Position, here) > Near)
            Mind.Move(Ground(Maths.MoveTowards(here, Guest.Object.Position, Near), 1, Guest.Object.Position));
        if (blows == 0)
            Mind.Speak(Act.says, WordsSeconds); // he may still have been at his last words
        Mind.Grow(Larger + More * blows);
        base.Come(hero, exchange);
        Guest.SetOutOfReach(true);
    }

    protected override void Threaten(CharacterState hero) => LandOnceLeft(hero);

    protected override void Settle() => Guest.SetOutOfReach(false);

    protected override void GiveWay(CharacterState hero)
    {
        Mind.EndRest();
        Bang.Flatten(Guest);
        if (HasShownAll)
        {
            GoOff();
            return;
        }

        (blows, readsUntil) = (blows + 1, Time.Seconds + Reads);
        Mind.Grow(Larger + More * blows);
        Rolling.Dust(Guest.Object.Position);
        ThirdCamera.Shake(2);
        Say("SmallSneeze", WordsSeconds);
    }

    private void GoOff()
    {
        (flewAt, Middle) = (Time.Seconds, Guest.Object.Position);
        lands = Middle - HerosSide;
        Guest.SetOutOfReach(true);
        Mind.PutUp(Middle);
        Mind.Grow(1);
        EffectPool.Instance.Show(Blast, Middle, BlastSeconds);
        AudioController.Instance.PlayMusic(0, 4, Guest.GetMobaName() + "/Boom", Guest, true);
        FightSounds.Say("big-one");
        Bang.At(Middle, 5);
        Say("Choo", WordsSeconds);
        Dye(Hot, 0);
    }

    private void Fly()
    {
        var gone = Math.Min(1, (Time.Seconds - flewAt) / FlySeconds);
        Fling(Middle, lands, High, Turns, gone);
        if (!hasBurst && Time.Seconds > flewAt + Bursts)
        {
            hasBurst = true;
            EffectPool.Instance.Show(Fireworks, Middle, FireworkSeconds);
            if (CharacterManager.Steered is { } hero)
                lands = FreeBeside(hero, Beside); // he is out of the picture
        }

        if (gone < 1 || hasLanded)
            return;
        hasLanded = true;
        Mind.Roll(Vector3.UnitZ, 0);
        FaceUs();
        Mind.Crash(4);
    }

    protected override void GiveAll()
    {
        if (hasLanded && CharacterManager.Steered is { } hero)
            Mind.GoContent(hero);
        else
            base.GiveAll();
    }

    public override void End()
    {
        Dye(Hot, 0);
        if (flewAt > 0)
            Mind.Move(lands);
        base.End();
    }
}
