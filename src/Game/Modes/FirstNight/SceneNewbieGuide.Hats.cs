using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The Coat Stand has forty hats, and tries them on whoever he meets: one after the other flies at the player's hero, and stays on their head if they stay where the ground is red.
// Who steps off it sends it back, and all that they have on with it: it comes down over his own eyes, and while he looks for the way out he is open.
public partial class SceneNewbieGuide
{
    private const string Hat = "gw_287";
    private const long HatMark = 306000041;

    /// <summary>He begins so long after his leap, and throws so often; each is in the air so long.</summary>
    private const float FirstHat = 1.5f, EveryHat = 2.5f, OftenHat = 2, HatFlies = 1.2f;

    /// <summary>Who is told whom to call has so long to read it before each hat: under red ground it isn't there.</summary>
    private const float ReadsCall = 2.5f, AsksAgain = 0.2f;

    /// <summary>Whom one has met has so long to see what it was about.</summary>
    private const float AfterHit = 2.2f;

    private const float HatWide = 0.9f, HatFlown = 1.7f, HatSize = 0.55f, HatHigh = 0.22f, HatWords = 2.2f, HatGoes = 0.3f, HatApart = 0.12f;
    private const int MostHats = 4;

    /// <summary>With all of them on their head whoever plays is a coat stand, too: they stand there for so long, and then the pile comes down.</summary>
    private const float StandsThere = 2.4f;

    /// <summary>So long it takes back to him, and so long he sees nothing; meanwhile each blow takes so many times as much.</summary>
    private const float HatReturns = 0.8f, HatBlinds = 2;

    /// <summary>It weighs as much as so many plain blows.</summary>
    private const int HatWeighs = 4;

    private const int OpenTakes = 2;

    /// <summary>So many of his forty bury him, each from another side and for a part of this share of his health, and he totters for a moment before he goes down.</summary>
    private const int AllHats = 7;
    private const float LeftForHats = 0.1f;
    private const float HatAfterHat = 0.13f, Totters = 0.45f, ComesFrom = 137, HatsFar = 3, HatsNear = 0.9f;

    /// <summary>A hat that nobody wears hops off, so often, so far and high at a time.</summary>
    private const int Hops = 6;
    private const float HopFar = 1, HopHigh = 0.6f, HopTakes = 0.3f;
    private static readonly Vector3 OverEyes = new(0, 0.02f, 0.06f);

    private float blindUntil, throwsFrom;

    /// <summary>He is about to throw the first one: one learns to step aside before there is anybody to help.</summary>
    private bool isFirstHatDue;

    /// <summary>What stood there as he threw the last one, and for how long by then.</summary>
    private (FightLine? Line, float Shown) readBefore;

    private bool IsReading => guideIndex >= FirstCall && hint is { } call && call.Shown < (readBefore.Line == call ? readBefore.Shown : 0) + ReadsCall;

    private bool IsBlind => Time.Seconds < blindUntil;

    private readonly List<SceneObject> hats = [];
    private SceneObject? thrown;
    private EffectBossWarn? thrownMark;

    private void TryHats(CharacterState thief)
    {
        isFirstHatDue = true;
        thief.CallLater(Throw, FirstHat);

        void Throw()
        {
            if (thief.isDie || !CharacterManager.IsSteered || player is not { isDie: false } hero)
            {
                isFirstHatDue = false;
                return;
            }

            if (IsReading || Time.Seconds < throwsFrom || hero.mCurSkillStatus is >= SkillStatus.skill1 and <= SkillStatus.skill4 || !GameLibrary.CanControlSwitch(hero.pm)) // who is bound to a skill, or just struck, couldn't step aside
            {
                thief.CallLater(Throw, AsksAgain);
                return;
            }

            readBefore = (hint, hint?.Shown ?? 0);
            thief.CallLater(Throw, isGrateful ? OftenHat : EveryHat);
            if (thief.GetComponent<ModelRenderer>() is { Stone: 0 } body && !isTaskDialoging && !IsBlind && hats.Count < MostHats)
                ThrowHat(thief, body, hero);
        }
    }

    private void ThrowHat(CharacterState thief, ModelRenderer body, CharacterState hero)
    {
        var place = hero.Object.Position;
        body.Act("exclaim", isQuick: true);
        FightSounds.Tell("rush", thief);
        var hat = thrown = HatOf(thief);
        Tossed.Begin(hat, () => place + Vector3.UnitY * (ThirdCamera.HeightOf(hero.Object) + HatHigh * hats.Count), HatFlown, HatFlies, 2);
        var ground = new SceneObject("Marks", Object) { Position = place };
        thrownMark = ground.AddComponent<EffectBossWarn>();
        thrownMark.Init(AISkillHandler.GetNode(HatMark)!, thief, place, HatFlies, size: new Vector2(HatWide), lands: mark =>
        {
            (thrown, thrownMark) = (null, null);
            ground.Destroy(1);
            if (hero.isDie || thief.Keeps >= 1 || !mark.Meets(hero))
            {
                Tossed.Begin(hat, () => place, HatHigh, HatGoes, lands: () => SendBack(hat, thief));
                return;
            }

            (isFirstHatDue, throwsFrom) = (false, Time.Seconds + AfterHit);
            Stuck.Atop(hero, hat, HatHigh * hats.Count);
            var words = TI18N.GetLang("HatsFit").Split('|');
            FightWords.Say(hats.Count < MostHats - 1 ? thief.Object : hero.Object, words[Math.Min(hats.Count, words.Length - 1)], HatWords);
            hats.Add(hat);
            FightSounds.Tell("bowled", hero);
            hero.Hp((int)(NightBite * hero.maxHp), HUDType.DamageEnemy, true, thief, false);
            if (hats.Count < MostHats)
                return;
            SkillBuffManager.GetInst().AddBuffs(0, (long)SkillBuffType.Petrified, StandsThere, hero, thief, null, 1, true);
            CallLater(TakeOffHats, StandsThere);
        });
    }

    private SceneObject HatOf(CharacterState thief) =>
        new SceneObject("Hat", Object) { Position = thief.Object.Position + Vector3.UnitY * ThirdCamera.HeightOf(thief.Object), LocalScale = new Vector3(HatSize) }.LookLike(Hat);

    /// <summary>It has met nobody, and springs back onto the head that it came from.</summary>
    private void SendBack(SceneObject hat, CharacterState thief)
    {
        FightSounds.Tell("spring", thief);
        ShakeOffHats(thief);
        Tossed.Begin(hat, () => thief.Object.Position + Vector3.UnitY * ThirdCamera.HeightOf(thief.Object), HatFlown, HatReturns, 1, () =>
        {
            isFirstHatDue = false;
            if (thief.isDie)
            {
                hat.Destroy();
                return;
            }

            Stuck.On(thief, Bone.Head, hat, OverEyes);
            hat.Destroy(HatBlinds);
            blindUntil = Time.Seconds + HatBlinds;
            SkillBuffManager.GetInst().AddBuffs(0, (long)SkillBuffType.Dizzy, HatBlinds, thief, player, null, 1, true);
            Rolling.Dust(thief.Object.Position);
            ThirdCamera.Shake(1);
            FightSounds.Tell("bowled", thief);
            thief.Paced = 1;
            thief.Hp(CostOf(HatWeighs, thief), HUDType.DamagePlayer, true, player, false);
            if (!thief.isDie)
                FightWords.Say(thief.Object, TI18N.GetLang("HatMisses"), HatWords);
        });
    }

    /// <summary>Whatever was the last that he could take: now they all come home at once, and under the last of them he goes down.</summary>
    private void Bury(CharacterState thief)
    {
        if (thief.Keeps >= 1)
            return;
        (thief.currentHp, thief.Keeps, blindUntil) = ((int)(LeftForHats * thief.maxHp), 1, float.PositiveInfinity);
        thief.GetComponent<BasePlayerAI>().Alive()?.FallSilent();
        CatchHat();
        SkillBuffManager.GetInst().AddBuffs(0, (long)SkillBuffType.Dizzy, AllHats * HatAfterHat + HatReturns + Totters, thief, player, null, 1, true);
        ShakeOffHats(thief);
        for (var n = 0; n < AllHats; n++)
        {
            var (high, from, isLast) = (HatHigh * n, n * ComesFrom, n == AllHats - 1);
            CallLater(() =>
            {
                var hat = HatOf(thief);
                hat.Position += Maths.Towards(from) * HatsFar;
                Tossed.Begin(hat, () => thief.Object.Position + Vector3.UnitY * (ThirdCamera.HeightOf(thief.Object) + high), HatFlown, HatReturns, 1, () =>
                {
                    Stuck.Atop(thief, hat, high);
                    hats.Add(hat);
                    thief.SetCurrentHp(Math.Max(1, thief.currentHp - (int)(LeftForHats * thief.maxHp / AllHats)));
                    FightSounds.Tell("bowled", thief);
                    Rolling.Dust(thief.Object.Position);
                    ThirdCamera.Shake(isLast ? BangsBy : 1);
                    if (isLast)
                        thief.CallLater(() => Topple(thief), Totters);
                });
            }, n * HatAfterHat);
        }
    }

    /// <summary>They lie all around him while he says his last word.</summary>
    private void Topple(CharacterState thief)
    {
        var place = thief.Object.Position;
        foreach (var (n, worn) in hats.Where(static hat => hat != null).Index())
        {
            var way = Maths.Towards(n * ComesFrom);
            var lies = place + way * (HatsNear + n * HatApart);
            Fly(worn, () => lies, HatReturns + n * HatApart / 2, hat => CallLater(() => HopOff(hat, way), LastWord));
        }

        hats.Clear();
        thief.HandleDieLogic(player, false);
    }

    private static void HopOff(SceneObject hat, Vector3 way, int hops = Hops)
    {
        if (hat == null)
            return;
        var next = hat.Position + way * HopFar;
        if (hops > 0)
            Tossed.Begin(hat, () => next, HopHigh, HopTakes, 0, () => HopOff(hat, way, hops - 1));
        else
            Vanish(hat);
    }

    private static void Vanish(SceneObject hat)
    {
        GrowTween.Begin(hat, hat.LocalScale, Vector3.Zero, HatGoes);
        hat.Destroy(HatGoes);
    }

    private void Fly(SceneObject worn, Func<Vector3> to, float seconds, Action<SceneObject> lands)
    {
        var hat = new SceneObject("Hat", Object) { Position = worn.Position, LocalScale = worn.LocalScale }.LookLike(Hat);
        Tossed.Begin(hat, to, HatFlown, seconds, 1, () => lands(hat));
        worn.Destroy();
    }

    /// <summary>Whoever has just begun their greatest skill is busy with it, and no hat comes through that.</summary>
    private void SpareWhoCasts(CharacterState hero)
    {
        if (thrown != null && hero.mCurSkillStatus == SkillStatus.skill4)
            CatchHat();
    }

    /// <summary>He has had enough, or is painted, and what is still in the air comes down on nobody.</summary>
    private void CatchHat()
    {
        thrownMark.Alive()?.Cancel();
        if (thrown.Alive() is not { } hat)
            return;
        thrown = null;
        Vanish(hat);
    }

    /// <summary>Whoever jumps aside loses them all: one after the other goes back to where it came from.</summary>
    private void ShakeOffHats(CharacterState thief)
    {
        foreach (var (n, worn) in hats.Where(static hat => hat != null).Index())
            Fly(worn, () => thief.Object.Position + Vector3.UnitY * ThirdCamera.HeightOf(thief.Object), HatReturns + (n + 1) * HatApart, static hat => hat.Destroy());
        hats.Clear();
    }

    /// <summary>None of them fitted.</summary>
    private void TakeOffHats()
    {
        foreach (var (n, worn) in hats.Where(static hat => hat != null).Index())
        {
            var way = Maths.Towards(n * ComesFrom);
            var lies = player!.Object.Position + way * HatsNear;
            Fly(worn, () => lies, HatReturns, hat => HopOff(hat, way));
        }

        hats.Clear();
    }
}
