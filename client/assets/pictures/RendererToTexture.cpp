/*
 * Draws a Picture into a square texture at the end of a frame, for another Picture to show.
 * SetRenderTexture does nothing until RenderToTexture has taken one.
 */
#include "client/assets/pictures/RendererToTexture.h"

#include "stage/core/Object.h"
#include "stage/core/Waits.h"
#include "stage/draw/Graphics.h"
#include "stage/draw/Target.h"

Task<> RendererToTexture::RenderToTexture()
{
    co_await EndOfFrame();
    const Picture& picture = *object.Get<Picture>();
    const Rect bounds = picture.Bounds();
    const std::unique_ptr<Target> target = Graphics::IsOn() && !bounds.IsEmpty() ? Target::Make(SIZE, SIZE, false) : nullptr;
    // A texture taken earlier is kept, together with its size.
    if (!target) co_return;
    Triangles triangles;
    picture.Build(triangles, object.World());
    target->Begin(CLEAR);
    triangles.Draw({bounds, SIZE, SIZE});
    renderTexture = Texture::Make(target->End()->Read());
    takenSize = bounds.Size();
}

void RendererToTexture::SetRenderTexture()
{
    if (!renderTexture) return;
    const Sprite* const taken = renderTexture->Whole();
    AdditionalSpriteRenderer->SetSprite(taken);
    // This stretches the square back: bounds of 2 by 1 and a sprite 1 wide give a scale of 2 by 1.
    AdditionalSpriteRenderer->object.SetScale(takenSize / taken->Size().x);
}
