using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Officer Gull takes every skill there is, one after the other, and wears them all. Then he tries them out, each as what it is, where the player's hero stands; and in the end he is so heavy that he only comes down.
/// Whoever strikes him as he lies there has half of them back, ready, and all of them after the next time: the last of it is for them.
/// </summary>
internal sealed class InspectsOnceMore(Boss_AI mind, CharacterState guest, BossActNode act) : TakesHisStand(mind, guest, act)
{
    /// <summary>So long from one to the next.</summary>
    private const float Apart = 0.16f;

    private const float Shows = 1.5f, WordsSeconds = 1.9f;

    /// <summary>Where he wears them, seen from his chest, as shares of his height: his face stays free.</summary>
    private static readonly (float Right, float Up)[] Medals = [(0.19f, -0.04f), (-0.19f, -0.04f), (0.19f, -0.37f), (-0.19f, -0.37f)];

    /// <summary>On his feet one of them holds on for so many blows; one a moment counts.</summary>
    private const int HoldsOn = 3;
    private const float BetweenBlows = 0.35f;

    private const string Loose = "TurnLetDrop";

    private int worn, all, shaken;
    private bool isTaking = true, isTold;

    public override void Begin()
    {
        GameLibrary.bossBlood.Alive()?.GiveBack(); // one reads from it how much is still to come
        base.Begin();
    }

    public override void Play()
    {
        if (isTaking && Since >= worn * Apart)
        {
            var n = worn;
            isTaking = FightTouch._instance.Alive()?.Take(() => Medal(n)) == true;
            all = worn += isTaking ? 1 : 0;
        }

        base.Play();
    }

    protected override string Order => worn > 0 ? Loose : base.Order;

    /// <summary>It stands there until all of them are back; then he is one like any other, for whoever has missed him.</summary>
    protected override string? Tip => Guest.IsOpen ? null : isTaking ? "" : worn > 0 ? Loose : base.Tip;

    /// <summary>So many are, and how loose the next one is.</summary>
    public override (float Done, int All) Progress => Tip != Loose ? default : (all - worn + shaken / (float)HoldsOn, all);

    protected override void Come(CharacterState hero, BossActNode exchange)
    {
        base.Come(hero, exchange);
        var tried = 0;
        foreach (var bolt in exchange.marks.Where(static mark => mark.Comes == 0))
        {
            AsItShows(bolt, seconds =>
            {
                var (place, skill) = (hero.Object.Position, FightTouch._instance.Alive()?.TakenSkill(tried++) ?? 0);
                Pose("attack", isQuick: true);
                if (!isTold)
                    Mind.Speak(TI18N.GetLang("TestsYourSkills"), WordsSeconds);
                isTold = true;
                if (skill > 0)
                    Mind.CallLater(() => EffectPool.Instance.Show("Effect/Prefabs/Heros/" + hero.GetMobaName() + "/skill" + skill, place, Shows), seconds);
            });
        }
    }

    protected override void Struck(CharacterState hero)
    {
        if (worn > 0 && !isTaking && !Guest.IsOpen && IsNewBlow(BetweenBlows))
        {
            shaken += hero.mCurSkillStatus >= SkillStatus.skill1 ? HoldsOn : 1;
            FightTouch._instance.Alive()?.Loosen(Math.Min(1, shaken / (float)HoldsOn));
            FightSounds.Tell("bump", Guest);
            if (shaken >= HoldsOn)
                GiveBack(1);
        }

        base.Struck(hero);
    }

    protected override void GiveWay(CharacterState hero)
    {
        GiveBack(worn > all / 2 ? worn - all / 2 : worn);
        base.GiveWay(hero);
    }

    public override void End()
    {
        GiveBack(worn);
        base.End();
    }

    private Vector3 Medal(int n)
    {
        var (right, up) = Medals[Math.Min(n, Medals.Length - 1)];
        var chest = Guest.GetComponent<ModelRenderer>().Alive() is { } body ? body.DrawnAt(Bone.Chest).Translation : Guest.Object.Position;
        return chest + (Maths.RightOf(IntoPicture) * right + Vector3.UnitY * up) * ThirdCamera.HeightOf(Guest.Object);
    }

    private void GiveBack(int count)
    {
        (isTaking, shaken) = (false, 0);
        worn -= count;
        for (; count > 0; count--)
            FightTouch._instance.Alive()?.GiveBack();
    }
}
