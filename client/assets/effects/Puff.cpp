/*
 * Grows a pooled picture, then lifts and fades it at the same time, and returns it to its pool
 * from the end of the sequence.
 */
#include "client/assets/effects/Puff.h"

#include "stage/motion/Sequence.h"

void Puff::StartAnimation(const Object& parent, Vec2 localPosition)
{
    object.SetWorldPosition(parent.ToWorld(localPosition));
    StartAnimation();
}

void Puff::StartAnimation()
{
    IsUsed = true;
    object.SetActive(true);
    object.SetScale(startScale);
    puffSequence = Sequence(object)
                       .Append(ScaleTo(object, targetScale, scaleDuration, Ease::OutBack))
                       .Append(MoveBy(object, {0, yTranslation}, fadeDuration))
                       .Join(FadeTo(*spriteRenderer, 0, fadeDuration, Ease::InQuad))
                       .Then([this] { AnimComplete(); });
}

void Puff::ReturnToPool()
{
    KillTweens();
    // The fade ends at alpha 0 and StartAnimation does not reset it, so without this a reused puff
    // would stay unseen.
    spriteRenderer->SetAlpha(1);
    ObjectPool::ReturnObject(*this);
}
